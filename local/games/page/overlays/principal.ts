/*
 * Sets the page's `data-state` to angry or away as the launcher reports, starting angry if the URL
 * has `frame`.
 */
import type {} from '../../../../src/shared/pageBridge.ts';

const showPrincipal = (isAngry: boolean) => {
  document.body.dataset.state = isAngry ? 'angry' : 'away';
};

window.gameAPI?.onPrincipal(({ state }) => showPrincipal(state === 'angry'));
showPrincipal(new URLSearchParams(location.search).has('frame'));
