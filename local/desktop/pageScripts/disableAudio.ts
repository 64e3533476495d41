/**
 * Replaces sound for pages that nobody hears, e.g. in tests. Sounds start and end as usual but use no audio
 * device, which would cost processor time even in silence.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const disableAudio = (): void => {
  const resolveAtOnce = () => Promise.resolve();
  class SilentAudioContext extends OfflineAudioContext {
    constructor() {
      super(2, 1, 44_100);
    }
    override get state(): AudioContextState {
      return 'running';
    }
    override get currentTime(): number {
      return performance.now() / 1000;
    }
    override resume = resolveAtOnce;
    override suspend = resolveAtOnce;
    close = resolveAtOnce;
    createMediaElementSource = () => this.createGain();
    override createBufferSource(): AudioBufferSourceNode {
      const sound = super.createBufferSource();
      sound.start = (at = 0) => {
        const seconds = Math.max(0, at - this.currentTime) + (sound.buffer?.duration ?? 0);
        setTimeout(() => sound.dispatchEvent(new Event('ended')), 1000 * seconds);
      };
      sound.stop = () => {};
      return sound;
    }
  }
  const RealAudio = window.Audio;
  function SilentAudio(url?: string): HTMLAudioElement {
    const sound = new RealAudio();
    // Don't load the file: the browser would create a media player for it, which uses the processor all the
    // time.
    sound.preload = 'none';
    if (url !== undefined) sound.src = url;
    return sound;
  }
  HTMLMediaElement.prototype.play = function () {
    setTimeout(() => this.dispatchEvent(new Event('ended')), 1000);
    return resolveAtOnce();
  };
  Object.assign(window, { AudioContext: SilentAudioContext, Audio: SilentAudio });
};
