import { DownloadedUpdateBanner } from './DownloadedUpdateBanner.tsx';

/** Looks like the first frame in `index.html`, which the window shows before any script has been loaded. */
export const LoadingScreen = ({ logo, note }: { logo: string; note?: string | false }) => (
  <div data-loading className="flex min-h-0 flex-1 flex-col items-center justify-center gap-8 bg-[#121212]">
    <img src={logo} alt="Loading..." draggable={false} className="size-28 animate-pulse" />
    <span aria-hidden className="h-1.5 w-64 overflow-hidden rounded-full bg-white/10">
      <span className="block h-full origin-left translate-x-1/4 scale-x-50 animate-slide-across bg-white" />
    </span>
    {/* This line keeps its height while empty, so that the logo doesn't move when a note appears. */}
    <p role="status" className="min-h-5 px-6 text-center text-sm text-gray-300">
      {note}
    </p>
    {note && <DownloadedUpdateBanner />}
  </div>
);
