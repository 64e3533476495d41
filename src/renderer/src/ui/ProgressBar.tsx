/** How much of something is done, from 0 to 1; the words beside it say it as well. */
export const ProgressBar = ({ share }: { share: number }) => (
  <span aria-hidden className="block h-1.5 overflow-hidden rounded-full bg-white/10">
    <span
      className="block h-full origin-left rounded-full bg-live transition-transform duration-500 ease-settle"
      style={{ transform: `scaleX(${share})` }}
    />
  </span>
);
