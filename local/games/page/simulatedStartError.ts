/**
 * Returns an error message if the practice room makes this start fail, otherwise null. With this, developers
 * can test how the launcher handles games that don't start.
 */
export async function fetchSimulatedStartError(serverUrl: string): Promise<string | null> {
  try {
    const response = await fetch(`${serverUrl}/room/boot`);
    return response.ok ? null : ((await response.json()) as string);
  } catch {
    // Without the practice room, no start fails.
    return null;
  }
}
