/** Explains in a few points how something works. */
export const RuleList = ({ texts }: { texts: readonly string[] }) => (
  <ul className="flex flex-col gap-2.5">
    {texts.map((text) => (
      <li key={text} className="flex gap-2.5 text-xs leading-relaxed text-gray-300">
        <span aria-hidden className="mt-[0.6em] size-1 shrink-0 rounded-full bg-gray-500" />
        <span className="min-w-0">{text}</span>
      </li>
    ))}
  </ul>
);
