/** The practice room can keep a game from starting, as missing levels or a poor graphics card do. */
export async function bootTrouble(server: string): Promise<string | null> {
  try {
    const answer = await fetch(`${server}/room/boot`);
    return answer.ok ? null : ((await answer.json()) as string);
  } catch {
    // Played without that room.
    return null;
  }
}
