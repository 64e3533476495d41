import { AVATAR_FRAMES } from '../../../shared/cosmetics.ts';
import { classes } from '../ui/classes.ts';

const SIZES = {
  sm: 'size-5 text-[10px]',
  md: 'size-8 text-sm',
  lg: 'size-14 text-2xl',
  xl: 'size-20 text-4xl',
};
const RING_WIDTHS = { sm: 2, md: 2, lg: 3, xl: 4 };

/** Light colors, so that the dark letter is readable. None is similar to `STREAMER_COLOR`. */
const AVATAR_COLORS = [
  '#ffb38a',
  '#ffd166',
  '#7fe0c2',
  '#8fd0ff',
  '#b3b0ff',
  '#e3a6ff',
  '#ff9fc0',
  '#d9c7a3',
];
const STREAMER_COLOR = '#a3e635';

const graphemes = new Intl.Segmenter();
const trimName = (name: string) => name.trim().replace(/^@/, '').trim();
const getInitial = (name: string) =>
  [...graphemes.segment(trimName(name))][0]?.segment.toLocaleUpperCase() ?? '?';

/** Returns a color that is always the same for the same name. */
function getAvatarColor(name: string) {
  let sum = 0;
  for (const letter of trimName(name).toLowerCase()) sum = (sum * 31 + (letter.codePointAt(0) ?? 0)) >>> 0;
  return AVATAR_COLORS[sum % AVATAR_COLORS.length];
}

interface AvatarInitialProps {
  name: string;
  /** The id of the frame that the person has bought in the shop. */
  frame?: string | null | undefined;
  /** The person is the streamer. Their avatar is always green. */
  isMe?: boolean;
  size?: keyof typeof SIZES;
}

/** A person's avatar: the first letter of their name on a color, with their frame. */
export function AvatarInitial({ name, frame: frameId, isMe = false, size = 'md' }: AvatarInitialProps) {
  const ringColor = frameId ? AVATAR_FRAMES.get(frameId) : undefined;
  return (
    <span
      aria-hidden
      className={classes(
        'flex shrink-0 items-center justify-center rounded-full bg-linear-to-br from-white/35 to-black/15 font-display leading-none font-bold text-[#0b0b0e] select-none',
        SIZES[size],
      )}
      style={{
        backgroundColor: isMe ? STREAMER_COLOR : getAvatarColor(name),
        // A dark line separates the frame from the avatar, whatever their colors are.
        boxShadow: ringColor
          ? `inset 0 0 0 ${RING_WIDTHS[size]}px ${ringColor}, inset 0 0 0 ${RING_WIDTHS[size] + 1}px #0b0b0e`
          : 'inset 0 0 0 1px rgb(255 255 255 / 0.25)',
      }}
    >
      {getInitial(name)}
    </span>
  );
}
