/**
 * A progress bar. `share` is between 0 and 1. Screen readers skip it, because there is always a text that
 * says the same.
 */
export const ProgressBar = ({ share: completedShare }: { share: number }) => (
  <span aria-hidden className="block h-1.5 overflow-hidden rounded-full bg-white/10">
    <span
      className="block h-full origin-left rounded-full bg-live transition-transform duration-500 ease-settle"
      style={{ transform: `scaleX(${completedShare})` }}
    />
  </span>
);
