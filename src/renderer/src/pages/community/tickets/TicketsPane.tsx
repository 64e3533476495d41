import { useStableRows } from '../../../app/useValueFrozenDuringInteraction.ts';
import { useChatState } from '../../../data/community/community.ts';
import {
  createSupportTicketStore,
  getStaleTickets,
  getStaffTickets,
  ticketFilters,
  type SupportTicketsState,
  type SupportTicketStore,
  ticketStatuses,
} from '../../../data/community/tickets.ts';
import { useStore } from '../../../data/createStore.ts';
import { type TextKey, useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import {
  SuggestionsOrTicketsHeader,
  SuggestionsOrTicketsPane,
  type NewEntryFormProps,
} from '../SuggestionsOrTicketsPane.tsx';
import { FailureLine, LoadingPlaceholders } from '../SharedComponents.tsx';
import { NewTicketForm } from './NewTicketForm.tsx';
import { TicketRow } from './TicketRow.tsx';
import { TicketThread } from './TicketThread.tsx';

/** The streamer's support tickets. Staff also see those of all users. */
export const TicketsPane = (props: NewEntryFormProps) => (
  <SuggestionsOrTicketsPane
    {...props}
    createModel={createSupportTicketStore}
    renderList={(tickets) => <TicketList tickets={tickets} />}
    renderEntry={(tickets, id) => <TicketThread tickets={tickets} id={id} />}
  />
);

const EMPTY_LIST_TEXTS: Readonly<Record<SupportTicketsState['staffTab'], TextKey>> = {
  open: 'community.tickets.emptyInbox',
  answered: 'community.tickets.emptyWaiting',
  closed: 'community.tickets.emptyDone',
};

function TicketList({ tickets }: { tickets: SupportTicketStore }) {
  const t = useTranslator();
  const state = useStore(tickets.state);
  const isOnline = useChatState(({ conn }) => conn === 'online');
  const isStaff = useChatState(({ me }) => me?.admin === true);
  const listedTickets = isStaff ? (state.listedTickets ?? 'all') : 'mine';
  const isInbox = listedTickets === 'all';
  const { staffTab, ownTicketsFilter, staffInbox, failure, closingProgress, loadedOptions, isFormOpen } =
    state;
  const rows = useStableRows(
    isInbox ? getStaffTickets(state, staffTab) : state.ownTickets,
    `${listedTickets} ${staffTab} ${loadedOptions}`,
  );

  return (
    <>
      <SuggestionsOrTicketsHeader
        icon="ticket"
        title={t('community.tickets.title')}
        intro={t('community.tickets.intro')}
        newLabel={t('community.tickets.new')}
        isFormOpen={isFormOpen}
        onNew={() => tickets.setFormOpen(true)}
      />
      {isFormOpen && <NewTicketForm tickets={tickets} onClose={() => tickets.setFormOpen(false)} />}
      <div className="flex flex-wrap items-center gap-2">
        {isStaff && (
          <SegmentedControl
            value={listedTickets}
            onChange={(choice) => tickets.setListOptions({ listedTickets: choice })}
            options={[
              { value: 'all', label: t('community.tickets.inbox') },
              { value: 'mine', label: t('community.tickets.mine') },
            ]}
          />
        )}
        {isInbox ? (
          <SegmentedControl
            value={staffTab}
            onChange={(choice) => tickets.setListOptions({ staffTab: choice })}
            options={ticketStatuses.map((status) => {
              // This tab shows many tickets, while `staffStatus` describes a single one. Some languages need
              // a plural: "Cerrados" instead of "Cerrado".
              if (status === 'closed') return { value: status, label: t('community.tickets.show.closed') };
              const label = t(`community.tickets.staffStatus.${status}`);
              const count = staffInbox?.filter((ticket) => ticket.status === status).length;
              return { value: status, label: count === undefined ? label : `${label} (${count})` };
            })}
          />
        ) : (
          <SegmentedControl
            value={ownTicketsFilter}
            onChange={(choice) => tickets.setListOptions({ ownTicketsFilter: choice })}
            options={ticketFilters.map((option) => ({
              value: option,
              label: t(`community.tickets.show.${option}`),
            }))}
          />
        )}
      </div>
      {isInbox && staffTab === 'answered' && (
        <StaleTicketsBar tickets={tickets} state={state} isOnline={isOnline} />
      )}
      <FailureLine failure={failure} />
      {!rows && !failure && <LoadingPlaceholders count={2} className="h-14" />}
      {rows?.length === 0 && (
        <EmptyState
          icon="ticket"
          title={t(isInbox ? EMPTY_LIST_TEXTS[staffTab] : 'community.tickets.empty')}
        />
      )}
      {rows && rows.length > 0 && (
        <ul className="flex flex-col gap-2">
          {rows.map((ticket) => (
            <TicketRow
              key={ticket.id}
              ticket={ticket}
              isStaffView={isInbox}
              isDisabled={!isOnline || closingProgress !== null}
              onOpen={() => tickets.open(ticket.id)}
              onStatusChange={(status) => void tickets.setStatus(ticket.id, status)}
            />
          ))}
        </ul>
      )}
    </>
  );
}

interface StaleTicketsBarProps {
  tickets: SupportTicketStore;
  state: SupportTicketsState;
  isOnline: boolean;
}

/** Offers to close all tickets that staff have answered long ago and whose users haven't replied. */
function StaleTicketsBar({ tickets, state, isOnline }: StaleTicketsBarProps) {
  const t = useTranslator();
  const { closingProgress } = state;
  const count = getStaleTickets(state).length;
  if (count === 0 && !closingProgress) return null;
  return (
    <div className="flex flex-wrap items-center justify-between gap-3 rounded-xl border border-white/8 bg-white/4 px-4 py-2.5">
      <p className="min-w-0 flex-1 text-xs text-gray-300">{t('community.tickets.quietHint', { count })}</p>
      <Button
        size="sm"
        disabled={closingProgress !== null || !isOnline}
        onClick={() => void tickets.closeStaleTickets()}
      >
        {closingProgress
          ? t('community.tickets.filing', closingProgress)
          : t('community.tickets.quietAll', { count })}
      </Button>
    </div>
  );
}
