import { useStreamer } from '../../data/account/accountSession.ts';
import { useTranslator } from '../../i18n/index.ts';

/** Greets the streamer and says what today is about. */
export function TodayWords() {
  const t = useTranslator();
  const { shownName } = useStreamer();
  const hello = t('home.today.hello', { name: shownName });
  return (
    <div className="flex flex-col gap-1.5">
      <h2
        title={hello}
        className="line-clamp-3 font-display text-[26px] leading-tight font-bold wrap-anywhere text-white"
      >
        {hello}
      </h2>
      <p className="text-sm leading-relaxed text-balance text-gray-200">{t('home.today.line')}</p>
    </div>
  );
}
