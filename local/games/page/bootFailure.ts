/**
 * Returns an error message if the practice room makes this start fail, otherwise null. With this, developers
 * can test how the launcher handles games that don't start.
 */
export async function fetchBootFailure(server: string): Promise<string | null> {
  try {
    const response = await fetch(`${server}/room/boot`);
    return response.ok ? null : ((await response.json()) as string);
  } catch {
    // The game runs without the practice room.
    return null;
  }
}
