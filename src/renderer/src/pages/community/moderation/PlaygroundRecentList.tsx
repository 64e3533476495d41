import { type FormEvent, useState } from 'react';
import { useStableRows } from '../../../app/useValueFrozenDuringInteraction.ts';
import type { PlaygroundRecent } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient } from '../../../data/community/community.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { TextInput } from '../../../ui/TextInput.tsx';
import { ModerationSection } from './ModerationSection.tsx';
import { useRefresh } from './useRefresh.ts';

type PublishedGame = PlaygroundRecent['recent'][number];

interface PlaygroundRecentListProps {
  online: boolean;
  onOpenGame?: ((id: string) => void) | undefined;
}

/**
 * The Playground games that were published last. Admins can try them and take down those that break the
 * rules.
 */
export function PlaygroundRecentList({ online, onOpenGame }: PlaygroundRecentListProps) {
  const t = useTranslator();
  const [playgroundOverview, setPlaygroundOverview] = useState<PlaygroundRecent | null>(null);
  const [hasTakeDownFailed, setHasTakeDownFailed] = useState(false);
  const [busyId, setBusyId] = useState<string | null>(null);
  /** The game that the admin is about to take down. Its row has a field for a note. */
  const [gameIdWithOpenNote, setGameIdWithOpenNote] = useState<string | null>(null);
  const refresh = useRefresh(async () => {
    const response = await getCommunityClient().fetchPlaygroundRecent();
    if (response.ok) setPlaygroundOverview(response);
    return response;
  });
  const publishedGames = useStableRows(playgroundOverview?.recent ?? null, refresh.resetKey);

  const takeDown = async (id: string, note: string) => {
    setBusyId(id);
    setHasTakeDownFailed(false);
    const response = await getCommunityClient().takeDownPlaygroundGame(id, note);
    setBusyId(null);
    if (!response.ok) return setHasTakeDownFailed(true);
    setGameIdWithOpenNote(null);
    setPlaygroundOverview(
      (previous) => previous && { ...previous, recent: previous.recent.filter((game) => game.id !== id) },
    );
  };

  return (
    <ModerationSection
      title={t('community.moderation.playground.title')}
      {...refresh}
      count={publishedGames?.length}
      isLoading={refresh.isLoading && !playgroundOverview}
      error={
        hasTakeDownFailed
          ? t('community.moderation.playground.failed')
          : refresh.hasFailed
            ? t('community.moderation.failed')
            : null
      }
    >
      <p className="text-[11px] leading-relaxed text-gray-400">{t('community.moderation.playground.hint')}</p>
      {playgroundOverview && (playgroundOverview.waiting > 0 || playgroundOverview.reports > 0) && (
        <p className="text-xs text-gray-300">
          {t('community.moderation.playground.more', {
            waiting: playgroundOverview.waiting,
            reports: playgroundOverview.reports,
          })}
        </p>
      )}
      {publishedGames?.length === 0 && (
        <EmptyState icon="check" title={t('community.moderation.playground.empty')} />
      )}
      <ul className="flex flex-col gap-2">
        {publishedGames?.map((game) => (
          <li key={game.id} className="flex flex-col gap-2 rounded-xl border border-white/8 bg-white/3 p-3">
            <div className="flex flex-wrap items-center gap-2">
              <GameDescription game={game} />
              {onOpenGame && (
                <Button size="sm" icon="play" onClick={() => onOpenGame(game.id)}>
                  {t('community.moderation.playground.play')}
                </Button>
              )}
              <Button
                size="sm"
                variant="danger"
                disabled={busyId === game.id || !online}
                aria-expanded={gameIdWithOpenNote === game.id}
                onClick={() => setGameIdWithOpenNote(gameIdWithOpenNote === game.id ? null : game.id)}
              >
                {t('community.moderation.playground.takeDown')}
              </Button>
            </div>
            {gameIdWithOpenNote === game.id && (
              <TakeDownNote
                disabled={busyId === game.id}
                online={online}
                onConfirm={(note) => void takeDown(game.id, note)}
              />
            )}
          </li>
        ))}
      </ul>
    </ModerationSection>
  );
}

function GameDescription({ game: { title, author, at, update, likeness } }: { game: PublishedGame }) {
  const t = useTranslator();
  const likenessTextKeys = { copy: 'copy', similar: 'similar' } as const;
  return (
    <div className="min-w-40 flex-1">
      <p className="flex flex-wrap items-center gap-1.5 text-[13px] font-semibold wrap-anywhere text-white">
        {title}
        {update && (
          <span className="rounded-md bg-white/10 px-1.5 py-0.5 text-[10px] leading-none text-gray-200">
            {t('community.moderation.playground.update')}
          </span>
        )}
      </p>
      <p className="text-[11px] wrap-anywhere text-gray-400">
        {t('community.moderation.playground.by', { name: author })}
        {at !== null && ` · ${momentTime(at, t.locale)}`}
      </p>
      {likeness && (
        <p className="mt-1 flex items-center gap-1.5 text-[11px] wrap-anywhere text-pending">
          <Icon name="warning" strokeWidth={2} className="size-3.5 shrink-0" />
          {t(`community.moderation.playground.${likenessTextKeys[likeness.level]}`, {
            title: likeness.title,
          })}
        </p>
      )}
    </div>
  );
}

interface TakeDownNoteProps {
  disabled: boolean;
  online: boolean;
  onConfirm: (note: string) => void;
}

function TakeDownNote({ disabled, online, onConfirm }: TakeDownNoteProps) {
  const t = useTranslator();
  const [note, setNote] = useState('');
  const confirm = (event: FormEvent) => {
    event.preventDefault();
    if (!disabled && online) onConfirm(note);
  };
  return (
    <form onSubmit={confirm} className="flex gap-2">
      <TextInput
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- the admin has just asked for this field
        autoFocus
        value={note}
        maxLength={300}
        aria-label={t('community.moderation.playground.note')}
        placeholder={t('community.moderation.playground.note')}
        onChange={({ target }) => setNote(target.value)}
      />
      <Button variant="danger" disabled={disabled || !online}>
        {t('community.moderation.playground.confirm')}
      </Button>
    </form>
  );
}
