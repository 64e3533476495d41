/** The icon for diamonds, which streamers earn with gifts. */
export const GemIcon = ({ className = 'size-3.5' }: { className?: string }) => (
  <svg viewBox="0 0 24 24" aria-hidden fill="currentColor" className={`shrink-0 ${className}`}>
    <path d="M7 3h10l5 6.5L12 22 2 9.5z" />
    <path
      d="m7 3 5 6.5L17 3M2 9.5h20M12 22 8.5 9.5M12 22l3.5-12.5"
      fill="none"
      stroke="#0e0e12"
      strokeOpacity=".45"
    />
  </svg>
);
