import type { UnconfirmedMessageState } from '../../../data/community/chatProtocol.ts';
import { retryableCodes } from '../../../data/community/chatSending.ts';
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { Icon } from '../../../icons/Icon.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { getMessageErrorText } from './getMessageErrorText.ts';
import { useMessageRowContext } from './messageRowContext.ts';

/**
 * Shown below a message that couldn't be sent: the reason, and buttons to send it again, edit it or discard
 * it.
 */
export function FailedSendRow({ local }: { local: UnconfirmedMessageState }) {
  const t = useTranslator();
  const { onEditUnsent } = useMessageRowContext();
  const client = getCommunityClient();
  const canSend = useChatState(() => client.sendGate() === null);
  const { nonce, failCode = 'unavailable', failMatch } = local;
  return (
    <div role="alert" className="mt-1 text-xs leading-relaxed text-[#f87171]">
      <p className="flex items-start gap-1.5">
        <Icon name="warning" strokeWidth={2} className="mt-0.75 size-3.5 shrink-0" />
        <span className="min-w-0 wrap-anywhere">
          <b>{t('community.failed.label')}</b> {getMessageErrorText(t, failCode, failMatch)}
        </span>
      </p>
      <div className="ml-2.5 flex flex-wrap">
        {retryableCodes.includes(failCode) && (
          <Button
            variant="ghost"
            size="sm"
            icon="refresh"
            disabled={!canSend}
            onClick={() => client.retry(nonce)}
          >
            {t('community.failed.retry')}
          </Button>
        )}
        {failCode !== 'banned' && (
          <Button variant="ghost" size="sm" onClick={() => onEditUnsent(nonce)}>
            {t('community.failed.edit')}
          </Button>
        )}
        <Button variant="ghost" size="sm" onClick={() => client.discard(nonce)}>
          {t('community.failed.discard')}
        </Button>
      </div>
    </div>
  );
}
