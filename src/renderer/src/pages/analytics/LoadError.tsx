import { Icon } from '../../icons/Icon.tsx';

/** Says that the numbers couldn't be loaded. Numbers from an earlier request stay visible below. */
export const LoadError = ({ title, text }: { title?: string; text: string }) => (
  <div
    role="alert"
    className="flex items-start gap-3 rounded-xl border border-error/40 bg-error/10 px-4 py-3 text-xs text-gray-200"
  >
    <Icon name="warning" className="size-5 shrink-0 text-[#f87171]" />
    <div className="min-w-0 self-center">
      {title && <h2 className="font-bold text-white">{title}</h2>}
      <p className="wrap-anywhere">{text}</p>
    </div>
  </div>
);
