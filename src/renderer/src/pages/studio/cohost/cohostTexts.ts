import type { CohostTestEvent } from '../../../../../shared/records/cohost.ts';
import { errorCodeText, type TextKey, type Translator } from '../../../i18n/index.ts';
import type { StatusTone } from '../../../ui/StatusDot.tsx';
import type { CohostInfo } from './cohost.ts';

export const COHOST_ACCENT = '#2ee6d6';

/** Describes the event of a test for the log, such as "TestViewer: hello". */
export function testEventLabel(t: Translator, { kind, name, text, gift, count }: CohostTestEvent): string {
  const viewerName = name || t('studio.puddle.test.someone');
  switch (kind) {
    case 'chat':
      return `${viewerName}: ${text ?? ''}`;
    case 'gift':
      return t('studio.puddle.test.sentGift', { name: viewerName, count: count || 1, gift: gift || 'Gift' });
    case 'follow':
      return t('studio.puddle.test.followed', { name: viewerName });
    case 'join':
      return t('studio.puddle.test.joined', { name: viewerName });
    case 'like':
      return t('studio.puddle.test.liked', { name: viewerName });
    case 'moment':
      return t('studio.puddle.test.moment');
    case 'beat':
      return t('studio.puddle.test.beat');
    default:
      return viewerName;
  }
}

/** Returns the text that explains a reason code of the co-host's service, such as "off-limits". */
export const puddleReasonText = (t: Translator, silenceReason: string | null): string =>
  errorCodeText(t, silenceReason ?? 'unknown', 'studio.puddle.reasons.unknown');

interface StatusText {
  tone?: StatusTone;
  text: TextKey;
  isLive?: boolean;
}

/** Returns the co-host's status as a text and the colour of its dot. */
export function getCohostStatus({ prefs, status }: CohostInfo, isServiceOffline: boolean): StatusText {
  const { surfaces: isShownOn, connected, refused: isAccountRefused, state } = status;
  const { on: isSwitchedOn, mode: chosenSurface } = prefs;
  const serverReason = state?.reason;
  if (!isSwitchedOn) return { text: 'studio.puddle.status.off' };
  if (!isShownOn[chosenSurface])
    return { tone: 'pending', text: `studio.puddle.status.noSurface.${chosenSurface}` };
  const isDisabled = serverReason === 'off' || serverReason === 'not-enabled-for-account';
  if (isAccountRefused || (connected && isDisabled))
    return { tone: 'error', text: 'studio.puddle.status.disabled' };
  if (!connected) {
    return {
      tone: 'pending',
      text: `studio.puddle.${isServiceOffline ? 'reasons.offline' : 'status.checking'}`,
    };
  }
  if (state?.on) return { tone: 'live', text: 'studio.puddle.status.on', isLive: true };
  if (serverReason === 'not-live') return { tone: 'pending', text: 'studio.puddle.status.notLive' };
  return { tone: 'pending', text: 'studio.puddle.status.checking' };
}
