/** The colors of banners and corner cards, by the kind of message. */
export const TONE_CLASSES = {
  neutral: 'border-white/12 bg-popup',
  info: 'border-[#3b82f6]/45 bg-[#151e30]',
  success: 'border-live/40 bg-[#12261f]',
  warning: 'border-pending/35 bg-[#2a2413]',
  error: 'border-error/40 bg-[#2c1618]',
};
