import { Icon } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';

/**
 * "get": not installed. "update": an update can be installed. "open": ready to be opened. "down": under
 * maintenance.
 */
export type PlaygroundButtonState = 'down' | 'running' | 'opening' | 'update' | 'open' | 'get';

/** The button in the rail that opens the Playground. */
export function PlaygroundNavEntry({
  state,
  onClick,
}: {
  state: PlaygroundButtonState;
  onClick?: () => void;
}) {
  const t = useTranslator();
  const isOpening = state === 'opening';
  return (
    <button
      type="button"
      title={t('common.nav.playground.subtitle')}
      disabled={isOpening}
      aria-busy={isOpening}
      onClick={onClick}
      className="group focus-ring flex w-full items-center gap-1.5 rounded-xl bg-[#c4f13a] px-4 py-3.5 text-left text-[#0b0b0e] shadow-[0_10px_28px_rgb(0_0_0/0.45)] transition-colors enabled:hover:bg-[#d4f76a] disabled:cursor-wait @max-[8rem]:justify-center @max-[8rem]:px-0"
    >
      <Icon name="cube" strokeWidth={2} className="mr-1 size-5 shrink-0 @max-[8rem]:mr-0" />
      <span className="flex min-w-0 flex-1 flex-wrap items-center justify-between gap-x-1.5 leading-tight font-semibold wrap-anywhere @max-[8rem]:hidden">
        <span className="text-[15px]">{t('common.nav.playground.title')}</span>
        {state !== 'open' && (
          <span className="flex items-center gap-1 text-[11px] tracking-tight text-black/60">
            {state === 'running' && <span className="size-1.5 shrink-0 rounded-full bg-[#0b0b0e]" />}
            {t(`common.nav.playground.${state}`)}
          </span>
        )}
      </span>
      <Icon
        name={state === 'get' || state === 'update' ? 'download' : 'external'}
        strokeWidth={2}
        className="size-3.5 shrink-0 opacity-60 transition-opacity group-hover:opacity-100 @max-[8rem]:hidden"
      />
    </button>
  );
}
