import type {} from '../../../../src/shared/pageBridge.ts';

const show = (isAngry: boolean) => {
  document.body.dataset.state = isAngry ? 'angry' : 'away';
};

window.gameAPI?.onPrincipal(({ state }) => show(state === 'angry'));
show(new URLSearchParams(location.search).has('frame'));
