/** Serves the files of the game package that this process has opened. Called once in every role, when the shell is ready. */
export function installGameScheme(): void {
  throw new Error('Games are still being built.');
}
