import { CHAT_REACTIONS, type ChatMessage, type ReactionKey } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';

const REACTION_KEYS = Object.keys(CHAT_REACTIONS) as ReactionKey[];
const toggleReaction = (id: string, key: ReactionKey) => void getCommunityClient().react(id, key);

interface ReactionsBarProps {
  message: ChatMessage;
  canReact: boolean;
  tabIndex: number;
}

/** The reactions below a message. A click adds the streamer's own reaction or removes it. */
export function ReactionsBar({ message, canReact, tabIndex }: ReactionsBarProps) {
  const t = useTranslator();
  const { id, reactions, myReactions = [] } = message;
  if (!reactions) return null;
  return (
    <div className="mt-1 flex flex-wrap gap-1">
      {REACTION_KEYS.map((key) => {
        const count = reactions[key] ?? 0;
        const isMine = myReactions.includes(key);
        const label = t(isMine ? 'community.reactions.mine' : 'community.reactions.count', {
          name: t(`community.reactions.${key}`),
          count,
        });
        return (
          count > 0 && (
            <button
              key={key}
              type="button"
              title={label}
              aria-label={label}
              aria-pressed={isMine}
              disabled={!canReact}
              tabIndex={tabIndex}
              onClick={() => toggleReaction(id, key)}
              className={classes(
                'press-97 focus-ring flex h-6 items-center gap-1.5 rounded-lg border px-2 text-xs font-semibold tabular-nums',
                isMine
                  ? 'border-[#c4f13a]/50 bg-[#c4f13a]/12 text-white'
                  : 'border-white/8 bg-white/5 text-gray-300 enabled:hover:border-white/20',
              )}
            >
              <span aria-hidden className="font-chat text-[13px] leading-none">
                {CHAT_REACTIONS[key]}
              </span>
              {count}
            </button>
          )
        );
      })}
    </div>
  );
}

export function ReactionPicker({ message }: { message: ChatMessage }) {
  const t = useTranslator();
  return REACTION_KEYS.map((key) => {
    const name = t(`community.reactions.${key}`);
    return (
      <button
        key={key}
        type="button"
        title={name}
        aria-label={name}
        aria-pressed={message.myReactions?.includes(key) ?? false}
        onClick={() => toggleReaction(message.id, key)}
        className="press-90 focus-ring flex size-7 font-chat items-center justify-center rounded-md text-[15px] leading-none hover:bg-white/10 aria-pressed:bg-[#c4f13a]/20"
      >
        {CHAT_REACTIONS[key]}
      </button>
    );
  });
}
