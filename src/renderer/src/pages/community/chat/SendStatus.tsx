import { CHAT_MAX_CHARS } from '../../../data/community/chatText.ts';
import { secondsUntil } from '../../../data/community/chatTimes.ts';
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { momentTime, type Translator, useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import type { SendGate } from '../../../data/community/chatSending.ts';
import type { ChatState } from '../../../data/community/chatState.ts';
import { useNow } from '../useNow.ts';

/** From this length on, the number of characters is shown. */
const SHOW_COUNT_FROM = 400;
const TONE_CLASSES = { quiet: 'text-gray-400', wait: 'text-pending', stop: 'text-[#f87171]' };

type StatusLine = [tone: keyof typeof TONE_CLASSES, text: string];

function getStatusLine(
  t: Translator,
  reasonNotToSend: SendGate,
  { conn, isTakenOverByOtherLauncher: isReplaced }: ChatState,
  channel: string,
  now: number,
): StatusLine {
  switch (reasonNotToSend.code) {
    case 'banned':
      return reasonNotToSend.until === null
        ? ['stop', t('community.composer.bannedForever')]
        : ['stop', t('community.composer.banned', { time: momentTime(reasonNotToSend.until, t.locale) })];
    case 'rate':
      return ['wait', t('community.composer.rate', { seconds: secondsUntil(reasonNotToSend.until, now) })];
    case 'joining':
      return ['quiet', t('community.composer.joining', { channel })];
    default:
      if (conn === 'connecting' || conn === 'idle') return ['quiet', t('community.header.connecting')];
      return ['wait', t(isReplaced ? 'community.header.replaced' : 'community.composer.offline')];
  }
}

/** The line below the message field: how to send, or the reason why the message can't be sent. */
export function SendStatus({ channelName, characterCount }: { channelName: string; characterCount: number }) {
  const t = useTranslator();
  const state = useChatState();
  const reasonNotToSend = getCommunityClient().sendGate();
  const hasCountdown =
    reasonNotToSend !== null && 'until' in reasonNotToSend && reasonNotToSend.until !== null;
  const now = useNow(hasCountdown ? 500 : null);
  const [tone, text]: StatusLine = reasonNotToSend
    ? getStatusLine(t, reasonNotToSend, state, channelName, now)
    : characterCount > CHAT_MAX_CHARS
      ? ['stop', t('community.composer.tooLong', { count: characterCount, max: CHAT_MAX_CHARS })]
      : ['quiet', t('community.composer.hint')];
  return (
    <div className="flex min-h-5 items-baseline gap-3 px-1 pt-1 text-[11px] leading-snug">
      <p
        role={reasonNotToSend ? 'status' : undefined}
        className={classes('min-w-0 flex-1 wrap-anywhere', TONE_CLASSES[tone])}
      >
        {text}
        {reasonNotToSend?.code === 'banned' && reasonNotToSend.reason && (
          <span className="text-gray-400">
            {' '}
            {t('community.composer.reason', { reason: reasonNotToSend.reason })}
          </span>
        )}
      </p>
      {characterCount > SHOW_COUNT_FROM && characterCount <= CHAT_MAX_CHARS && (
        <span className="text-gray-400 tabular-nums">
          {characterCount}/{CHAT_MAX_CHARS}
        </span>
      )}
    </div>
  );
}
