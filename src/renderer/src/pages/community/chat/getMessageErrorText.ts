import { errorCodeText, type Translator } from '../../../i18n/index.ts';

/** Returns why a message couldn't be sent or edited. `match` is the part that the server took for a link. */
export const getMessageErrorText = (t: Translator, code: string, match?: string): string =>
  code === 'link' && match
    ? t('community.failed.linkMatch', { match })
    : errorCodeText(t, code, 'community.failed.unavailable');
