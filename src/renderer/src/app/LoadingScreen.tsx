import { WaitingUpdate } from './WaitingUpdate.tsx';

/** Until there is something to show; the document itself shows the same before the page has been read. */
export const LoadingScreen = ({ logo, note }: { logo: string; note?: string | false }) => (
  <div data-loading className="flex min-h-0 flex-1 flex-col items-center justify-center gap-8 bg-[#121212]">
    <img src={logo} alt="Loading..." draggable={false} className="size-28 animate-pulse" />
    <span aria-hidden className="h-1.5 w-64 overflow-hidden rounded-full bg-white/10">
      <span className="block h-full origin-left translate-x-1/4 scale-x-50 animate-slide-across bg-white" />
    </span>
    {/* Its line is always there: the logo stays where it is. */}
    <p role="status" className="min-h-5 px-6 text-center text-sm text-gray-300">
      {note}
    </p>
    {note && <WaitingUpdate />}
  </div>
);
