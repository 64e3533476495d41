/**
 * What a window shows. The main process puts it behind the "#" of the page's URL, such as
 * `#/studio?gameId=kite-loop`. The path of the capture window is `/studio-overlay`.
 */
export interface WindowRoute {
  window: 'launcher' | 'studio' | 'capture';
  gameId: string;
  query: URLSearchParams;
}

const WINDOWS_BY_PATH = new Map<string | undefined, WindowRoute['window']>([
  ['/studio', 'studio'],
  ['/studio-overlay', 'capture'],
]);

export function readWindowRoute(hash: string): WindowRoute {
  const [path, queryText = ''] = hash.replace(/^#/, '').split('?');
  const query = new URLSearchParams(queryText);
  return { window: WINDOWS_BY_PATH.get(path) ?? 'launcher', gameId: query.get('gameId') ?? '', query };
}
