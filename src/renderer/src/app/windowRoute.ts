/** What a window of the launcher page shows: the main process names it behind the "#" of the page's address. */
export interface WindowRoute {
  window: 'launcher' | 'studio' | 'capture';
  gameId: string;
  query: URLSearchParams;
}

const WINDOWS = new Map<string | undefined, WindowRoute['window']>([
  ['/studio', 'studio'],
  ['/studio-overlay', 'capture'],
]);

export function readWindowRoute(hash: string): WindowRoute {
  const [path, text = ''] = hash.replace(/^#/, '').split('?');
  const query = new URLSearchParams(text);
  return { window: WINDOWS.get(path) ?? 'launcher', gameId: query.get('gameId') ?? '', query };
}
