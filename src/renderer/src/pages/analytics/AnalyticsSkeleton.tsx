/** Grey placeholders, shown while the overview is loading. */
export const AnalyticsSkeleton = () => (
  <div aria-busy className="flex animate-pulse flex-col gap-4">
    <Row heights={['h-[372px]']} />
    <Row heights={['h-19', 'h-19', 'h-19', 'h-19']} />
    <Row heights={['h-65', 'h-65']} />
  </div>
);

const Row = ({ heights }: { heights: readonly string[] }) => (
  <div className="flex gap-4">
    {heights.map((height, index) => (
      <div key={index} className={`flex-1 rounded-2xl bg-white/4 ${height}`} />
    ))}
  </div>
);
