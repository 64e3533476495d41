import { useTranslator } from '../../../i18n/index.ts';

/** Shows who is typing. The line keeps its height when nobody is, so that the message field doesn't move. */
export function TypingLine({ names }: { names: readonly string[] }) {
  const t = useTranslator();
  const [firstName = '', secondName = ''] = names;
  const text =
    names.length === 1
      ? t('community.list.typingOne', { name: firstName })
      : names.length === 2
        ? t('community.list.typingTwo', { a: firstName, b: secondName })
        : t('community.list.typingMany');
  return (
    <p aria-live="polite" className="flex h-5 shrink-0 items-center gap-2 px-4 text-[11px] text-gray-400">
      {names.length > 0 && (
        <>
          <span aria-hidden className="flex gap-0.5">
            {[0, 150, 300].map((delay) => (
              <span
                key={delay}
                className="size-1 animate-pulse rounded-full bg-gray-300"
                style={{ animationDelay: `${delay}ms` }}
              />
            ))}
          </span>
          <span title={text} className="line-clamp-1 min-w-0 wrap-anywhere">
            {text}
          </span>
        </>
      )}
    </p>
  );
}
