/** Quotes a user's message, with its line breaks. */
export const QuoteBlock = ({ children }: { children: string }) => (
  <blockquote className="max-h-32 overflow-y-auto rounded-lg border-l-2 border-white/25 bg-white/5 px-3 py-2 text-xs leading-relaxed wrap-anywhere whitespace-pre-wrap text-gray-200">
    {children}
  </blockquote>
);
