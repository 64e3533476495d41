import type { Reply, Routes } from '../services/http/route.ts';
import PICTURES from './pictures.json' with { type: 'json' };
import { findViewer } from './viewers.ts';

const drawings = new Map<string, string>(Object.entries(PICTURES));

const BACKGROUNDS = [
  ['#7c5cff', '#c084fc'],
  ['#ff6b4a', '#ffb36b'],
  ['#0ea597', '#7fe3c4'],
  ['#3b82f6', '#8fd4ff'],
  ['#ec4899', '#fbb6d9'],
  ['#e0a100', '#ffe28a'],
] as const;

const createSvgReply = (content: string | undefined): Reply =>
  content === undefined
    ? { status: 404, json: { error: 'No such picture' } }
    : {
        bytes: Buffer.from(
          `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" width="256" height="256">${content}</svg>`,
        ),
        headers: { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' },
      };

function drawProfilePicture(handle: string): string | undefined {
  const viewer = findViewer(handle);
  if (!viewer) return undefined;
  const [from, to] = BACKGROUNDS[Number(BigInt(viewer.id) % 6n)] ?? [];
  return `<linearGradient id="back" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
<path fill="url(#back)" d="M0 0h32v32H0z"/><svg x="4" y="4" width="24" height="24" viewBox="0 0 32 32">${drawings.get(viewer.animal)}</svg>`;
}

const getPictureName = (file: string | undefined) => (file ?? '').replace(/\.svg$/, '');

/** Serves the pictures of the gifts, and the profile pictures of the viewers. */
export const PICTURE_ROUTES: Routes = {
  'GET /pictures/gift/:file': ({ params }) => createSvgReply(drawings.get(getPictureName(params.file))),
  'GET /pictures/viewer/:file': ({ params }) =>
    createSvgReply(drawProfilePicture(getPictureName(params.file))),
};
