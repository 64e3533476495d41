import type { LaunchBlocked } from '../../../../shared/records/games.ts';

const LONGEST = 600;

/** Something that the assistant should be told in these words. */
export class McpUserError extends Error {}

export function mcpErrorText(error: unknown): string {
  const words = error instanceof Error ? error.message : String(error);
  const text = error instanceof McpUserError ? words : `Zanderloop hit an unexpected error: ${words}`;
  return text.length > LONGEST ? `${text.slice(0, LONGEST - 3)}...` : text;
}

type Refusal = Omit<LaunchBlocked, 'gameId' | 'reason'> & { reason: string };

/** Why a game didn't start, as a sentence for the assistant. */
export function launchBlockedText(
  { reason, currentVersion, requiredVersion, detail }: Refusal,
  title: string,
): string {
  const why = detail ? `: ${detail}` : '';
  switch (reason) {
    case 'launcher-update-required':
      return (
        `Zanderloop has to update itself before ${title} can start (this is ${currentVersion || 'an older version'}, ` +
        `it needs ${requiredVersion || 'a newer one'}). The update installs on its own; try again after Zanderloop restarts.`
      );
    case 'not-signed-in':
      return 'Zanderloop is not signed in. Ask the streamer to sign in, then try again.';
    case 'rate-limited':
      return 'Too many game launches in a short time. Wait a few minutes, then try again.';
    case 'game-maintenance':
      return `${title} is down for maintenance${why}. Try again later.`;
    default:
      return `${title} could not be started${why}.`;
  }
}
