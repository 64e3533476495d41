import { useEffect } from 'react';
import { openCommunityGame } from '../../../app/launchGame.ts';
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';

const FRAME_CLASSES =
  'mt-1.5 flex w-full max-w-md flex-wrap items-center gap-3 rounded-xl border border-white/8 bg-white/4 p-2.5';

/** The preview of a Playground game that a message links to. */
export function ChatGameCard({ id, tabIndex }: { id: string; tabIndex: number }) {
  const t = useTranslator();
  const card = useChatState(({ cards }) => cards[id]);
  const isOnline = useChatState(({ conn }) => conn === 'online');
  useEffect(() => {
    if (isOnline) void getCommunityClient().requestCard(id);
  }, [id, isOnline]);

  if (!card || card === 'missing') return null;
  if (card === 'loading') {
    return (
      <div aria-hidden className={`${FRAME_CLASSES} animate-pulse`}>
        <span className="h-12 w-20 rounded-lg bg-white/8" />
        <span className="h-3 w-32 rounded-sm bg-white/8" />
      </div>
    );
  }
  const { title, author, thumb, likes, plays } = card;
  const details = [
    t('community.game.by', { name: author }),
    ...(likes > 0 ? [t('community.game.likes', { count: likes })] : []),
    ...(plays > 0 ? [t('community.game.plays', { count: plays })] : []),
  ];
  return (
    <div className={FRAME_CLASSES}>
      <span className="flex h-12 w-20 shrink-0 items-center justify-center overflow-hidden rounded-lg bg-zl-inset text-gray-400">
        {thumb ? (
          <img src={thumb} alt="" draggable={false} className="size-full object-cover" />
        ) : (
          <Icon name="play" className="size-5" />
        )}
      </span>
      <div className="min-w-32 flex-1">
        <p className="text-[10px] text-gray-400">{t('community.game.label')}</p>
        <p className="text-[13px] leading-tight font-semibold wrap-anywhere text-white">{title}</p>
        <p className="text-[11px] wrap-anywhere text-gray-400">{details.join(' · ')}</p>
      </div>
      <Button size="sm" icon="play" tabIndex={tabIndex} onClick={() => openCommunityGame(id)}>
        {t('community.game.play')}
      </Button>
    </div>
  );
}
