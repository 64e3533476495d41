/*
 * Turns errors and refused launches into texts that an AI assistant can read. Code that knows what
 * went wrong throws `McpUserError`, whose message `mcpErrorText` passes on without a prefix.
 */
import type { LaunchBlocked } from '../../../../shared/records/games.ts';

const MAX_LENGTH = 600;

/** An error whose message is written for the assistant. Other errors are reported to it as unexpected. */
export class McpUserError extends Error {}

export function mcpErrorText(error: unknown): string {
  // JavaScript can throw any value, so one that isn't an `Error` is converted to text.
  const message = error instanceof Error ? error.message : String(error);
  const text = error instanceof McpUserError ? message : `Zanderloop hit an unexpected error: ${message}`;
  // The limit includes the prefix and the dots: a longer text keeps 597 characters and gets three
  // dots.
  return text.length > MAX_LENGTH ? `${text.slice(0, MAX_LENGTH - 3)}...` : text;
}

/**
 * `reason` is widened to any string, so a reason without a case of its own ends in the general
 * text of `default`.
 */
type LaunchBlockedDetails = Omit<LaunchBlocked, 'gameId' | 'reason'> & { reason: string };

/** Explains to the assistant why a game couldn't be launched. */
export function launchBlockedText(
  { reason, currentVersion, requiredVersion, detail }: LaunchBlockedDetails,
  gameTitle: string,
): string {
  const detailText = detail ? `: ${detail}` : '';
  switch (reason) {
    case 'launcher-update-required':
      return (
        `Zanderloop has to update itself before ${gameTitle} can start (this is ${currentVersion || 'an older version'}, ` +
        `it needs ${requiredVersion || 'a newer one'}). The update installs on its own; try again after Zanderloop restarts.`
      );
    case 'not-signed-in':
      return 'Zanderloop is not signed in. Ask the streamer to sign in, then try again.';
    case 'rate-limited':
      return 'Too many game launches in a short time. Wait a few minutes, then try again.';
    case 'game-maintenance':
      return `${gameTitle} is down for maintenance${detailText}. Try again later.`;
    default:
      return `${gameTitle} could not be started${detailText}.`;
  }
}
