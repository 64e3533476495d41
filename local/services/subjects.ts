/*
 * All that this world can do, one line a subject: a function from the `Ground` to a `Subject`. Git keeps the lines that
 * two branches add.
 */

export { accountsService } from './accounts/accountsService.ts';
export { coachService } from './cohost/coachService.ts';
export { cohostService } from './cohost/cohostService.ts';
export { community } from './community/community.ts';
export { trouble } from './http/trouble.ts';
export { communityListing } from './playground/communityListing.ts';
export { savedGames } from './playground/savedGames.ts';
export { league } from './progress/league.ts';
export { pastYear } from './progress/pastYear.ts';
export { streak } from './progress/streak.ts';
export { gameServer } from './realtime/gameServer.ts';
export { hostedOverlay } from './realtime/hostedOverlay.ts';
export { practiceRoom } from './realtime/practiceRoom.ts';
export { giftBoxes } from './rewards/giftBoxes.ts';
export { rooms } from './rewards/rooms.ts';
export { wallet } from './rewards/wallet.ts';
export { feedback } from './site/feedback.ts';
export { gameStore } from './site/gameStore.ts';
export { giftList } from './site/giftList.ts';
export { launcherStatus } from './site/launcherStatus.ts';
export { sitePages } from './site/sitePages.ts';
export { coachReport } from './streams/coachReport.ts';
export { handleVerify } from './streams/handleVerify.ts';
export { liveReports } from './streams/liveReports.ts';
export { relay } from './streams/relay.ts';
