import { useEffect, useRef, useState } from 'react';
import { useStableRows } from '../../../app/useValueFrozenDuringInteraction.ts';
import type { RequestResult } from '../../../data/community/chatSending.ts';
import type { ChatBan, ChatReport } from '../../../data/community/chatProtocol.ts';
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { BanRow } from './BanRow.tsx';
import type { BanTarget } from './dialogs.tsx';
import { ModerationSection } from './ModerationSection.tsx';
import { PlaygroundRecentList } from './PlaygroundRecentList.tsx';
import { ReportRow } from './ReportRow.tsx';
import { useRefresh } from './useRefresh.ts';
import { WordFilterEditor } from './WordFilterEditor.tsx';

const RELOAD_MS = 30_000;

async function fetchReportsAndBans() {
  const client = getCommunityClient();
  const responses = await Promise.all([client.fetchReports(), client.fetchBans()]);
  return { ok: responses.every(({ ok }) => ok) };
}

interface ModerationPanelProps {
  onBan: (target: BanTarget) => void;
  onOpenGame?: (id: string) => void;
}

/**
 * The tab for admins: reported messages, banned users, recently published Playground games and the word
 * filter.
 */
export function ModerationPanel({ onBan, onOpenGame }: ModerationPanelProps) {
  const online = useChatState(({ conn }) => conn === 'online');
  const refresh = useRefresh(fetchReportsAndBans);
  useEffect(() => {
    if (!online) return;
    const reloadTimer = setInterval(() => void fetchReportsAndBans(), RELOAD_MS);
    return () => clearInterval(reloadTimer);
  }, [online]);
  return (
    <div className="min-h-0 min-w-0 flex-1 overflow-y-auto [scrollbar-gutter:stable]">
      <div className="grid items-start gap-4 p-5 xl:grid-cols-[3fr_2fr]">
        <div className="flex min-w-0 flex-col gap-4">
          <PlaygroundRecentList online={online} onOpenGame={onOpenGame} />
          <Reports refresh={refresh} online={online} onBan={onBan} />
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <Bans refresh={refresh} online={online} />
          <WordFilterEditor online={online} />
        </div>
      </div>
    </div>
  );
}

/** Runs an action for one row at a time. */
function useRowAction() {
  const [busyId, setBusyId] = useState<string | null>(null);
  const [hasFailed, setHasFailed] = useState(false);
  const runAction = async (id: string, action: () => Promise<RequestResult>) => {
    setBusyId(id);
    setHasFailed(false);
    const { ok } = await action();
    setBusyId(null);
    setHasFailed(!ok);
  };
  return { busyId, hasFailed, runAction };
}

interface SectionProps {
  refresh: ReturnType<typeof useRefresh>;
  online: boolean;
}
type ReportsProps = SectionProps & { onBan: (target: BanTarget) => void };

const addIds = <Entry,>(list: readonly Entry[] | null, getId: (entry: Entry) => string) =>
  list?.map((entry) => ({ id: getId(entry), entry })) ?? null;
const getReportId = ({ message }: ChatReport) => message.id;
const getBanId = ({ userId }: ChatBan) => userId;

function Reports({ refresh, online, onBan }: ReportsProps) {
  const t = useTranslator();
  const client = getCommunityClient();
  const reports = useChatState((state) => state.reports);
  const reportsOpen = useChatState((state) => state.reportsOpen);
  const channels = useChatState((state) => state.channels);
  const { busyId, hasFailed, runAction } = useRowAction();
  const rows = useStableRows(addIds(reports, getReportId), refresh.resetKey);

  /**
   * If the server has more or fewer reports than the list, the list is reloaded, but only once for each
   * number of reports. Otherwise, a lasting difference would cause endless requests. This is the number of
   * reports on the server at the last reload.
   */
  const reloadedForCount = useRef<number | null>(null);
  useEffect(() => {
    if (!online || reports === null || reportsOpen === null || reportsOpen === reports.length) return;
    if (reloadedForCount.current === reportsOpen) return;
    reloadedForCount.current = reportsOpen;
    void getCommunityClient().fetchReports();
  }, [online, reports, reportsOpen]);

  const deleteMessage = async (id: string) => {
    const response = await client.deleteMessage(id);
    return response.ok ? client.resolveReport(id) : response;
  };
  return (
    <ModerationSection
      {...refresh}
      isLoading={refresh.isLoading && reports === null}
      title={t('community.moderation.reports.title')}
      count={rows?.length}
      error={
        hasFailed
          ? t('community.moderation.actionFailed')
          : refresh.hasFailed
            ? t('community.moderation.failed')
            : null
      }
    >
      {rows?.length === 0 && <EmptyState icon="check" title={t('community.moderation.reports.empty')} />}
      <ul className="flex flex-col gap-2">
        {rows?.map(({ id, entry: report }) => (
          <ReportRow
            key={id}
            report={report}
            channelName={channels.find((channel) => channel.id === report.message.channel)?.name ?? ''}
            busy={busyId === id || !online}
            onDelete={() => void runAction(id, () => deleteMessage(id))}
            onBan={() => onBan({ userId: report.message.userId, name: report.message.name, messageId: id })}
            onDismiss={() => void runAction(id, () => client.resolveReport(id))}
          />
        ))}
      </ul>
    </ModerationSection>
  );
}

function Bans({ refresh, online }: SectionProps) {
  const t = useTranslator();
  const bans = useChatState((state) => state.bans);
  const { busyId, hasFailed, runAction } = useRowAction();
  const rows = useStableRows(addIds(bans, getBanId), refresh.resetKey);
  return (
    <ModerationSection
      {...refresh}
      isLoading={refresh.isLoading && bans === null}
      title={t('community.moderation.bans.title')}
      count={rows?.length}
      error={hasFailed ? t('community.moderation.actionFailed') : null}
    >
      {rows?.length === 0 && <EmptyState icon="users" title={t('community.moderation.bans.empty')} />}
      <ul className="flex flex-col gap-2">
        {rows?.map(({ id, entry: ban }) => (
          <BanRow
            key={id}
            ban={ban}
            busy={busyId === id || !online}
            onUnban={() => void runAction(id, () => getCommunityClient().unban(id))}
          />
        ))}
      </ul>
    </ModerationSection>
  );
}
