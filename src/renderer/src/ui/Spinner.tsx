/** Shows that something is in progress. It has the color of the surrounding text. */
export const Spinner = () => (
  <svg
    viewBox="0 0 16 16"
    aria-hidden
    fill="none"
    stroke="currentColor"
    strokeWidth="2.5"
    className="inline-block size-4 shrink-0 animate-spin"
  >
    <circle cx="8" cy="8" r="6.5" className="opacity-25" />
    <path d="M8 1.5A6.5 6.5 0 0 1 14.5 8" strokeLinecap="round" />
  </svg>
);
