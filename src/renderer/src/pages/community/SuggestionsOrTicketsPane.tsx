import { type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import { type CommunityClient } from '../../data/community/communityClient.ts';
import { getCommunityClient, useChatState } from '../../data/community/community.ts';
import { type ReadableStore, useStore } from '../../data/createStore.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { IconTile } from '../../ui/IconTile.tsx';

export interface NewEntryFormProps {
  /** Whether to open the form for a new entry, because the streamer has asked for it on another page. */
  composeOnOpen?: boolean;
  /** Called when that form has opened. */
  onComposed?: () => void;
}

interface SuggestionsOrTicketsModel {
  state: ReadableStore<{ openEntry: { id: string } | null }>;
  /** Connects the list to the server. Returns a function that disconnects it. */
  start(): () => void;
  setFormOpen(isOpen: boolean): void;
}

interface SuggestionsOrTicketsOptions<Model> {
  createModel: (client: CommunityClient) => Model;
  renderList: (model: Model) => ReactNode;
  /** Renders the open entry in place of the list. */
  renderEntry: (model: Model, id: string) => ReactNode;
}

/** A list, such as the suggestions, in which the streamer can open an entry. */
export function SuggestionsOrTicketsPane<Model extends SuggestionsOrTicketsModel>({
  composeOnOpen: opensFormAtStart = false,
  onComposed: onFormOpened,
  createModel,
  renderList,
  renderEntry,
}: NewEntryFormProps & SuggestionsOrTicketsOptions<Model>) {
  const [model] = useState(() => createModel(getCommunityClient()));
  const openEntryId = useStore(model.state, ({ openEntry }) => openEntry?.id ?? null);
  useEffect(() => model.start(), [model]);

  const openForm = useEffectEvent(() => {
    model.setFormOpen(true);
    onFormOpened?.();
  });
  useEffect(() => {
    if (opensFormAtStart) openForm();
  }, [opensFormAtStart]);

  return (
    // With this key, the list and each open entry have their own scroll position.
    <div key={openEntryId} className="min-h-0 min-w-0 flex-1 overflow-y-auto [scrollbar-gutter:stable]">
      <div
        className={classes(
          'mx-auto flex max-w-3xl flex-col gap-4 px-6 pt-5 pb-10',
          // See `useFollowListEnd`.
          openEntryId !== null && '*:not-last:[overflow-anchor:none]',
        )}
      >
        {openEntryId === null ? renderList(model) : renderEntry(model, openEntryId)}
      </div>
    </div>
  );
}

interface SuggestionsOrTicketsHeaderProps {
  icon: IconName;
  title: string;
  intro: string;
  /** The label of the button that opens the form for a new entry. */
  newLabel: string;
  isFormOpen: boolean;
  onNew: () => void;
}

export function SuggestionsOrTicketsHeader({
  icon,
  title,
  intro,
  newLabel,
  isFormOpen,
  onNew,
}: SuggestionsOrTicketsHeaderProps) {
  const isOnline = useChatState(({ conn }) => conn === 'online');
  return (
    <header className="flex flex-wrap items-center gap-3">
      <IconTile>
        <Icon name={icon} className="size-5" />
      </IconTile>
      <div className="min-w-48 flex-1">
        <h2 className="font-display text-[19px] leading-tight font-bold wrap-anywhere text-white">{title}</h2>
        <p className="text-xs leading-relaxed text-gray-400">{intro}</p>
      </div>
      {!isFormOpen && (
        <Button variant="primary" icon="plus" disabled={!isOnline} onClick={onNew}>
          {newLabel}
        </Button>
      )}
    </header>
  );
}
