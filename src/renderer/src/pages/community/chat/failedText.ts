import { errorCodeText, type Translator } from '../../../i18n/index.ts';

/** Why a message couldn't be sent or changed. `match` is what was taken for a link. */
export const failedText = (t: Translator, code: string, match?: string): string =>
  code === 'link' && match
    ? t('community.failed.linkMatch', { match })
    : errorCodeText(t, code, 'community.failed.unavailable');
