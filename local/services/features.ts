/**
 * All features of the local services, one line each. A feature is a function that receives the
 * `ServiceContext` and returns a `Feature`. `.gitattributes` has Git keep both lines when two branches add
 * one.
 */

export { createAccountsService } from './accounts/accountsService.ts';
export { createCoachService } from './cohost/coachService.ts';
export { createCohostService } from './cohost/cohostService.ts';
export { createCommunityService } from './community/communityService.ts';
export { createRequestControls } from './http/requestControls.ts';
export { createPublishedGamesListing } from './playground/publishedGamesListing.ts';
export { createSavedGames } from './playground/savedGames.ts';
export { createLeague } from './progress/league.ts';
export { createPastYear } from './progress/pastYear.ts';
export { createStreak } from './progress/streak.ts';
export { createGameServer } from './realtime/gameServer.ts';
export { createHostedLink } from './realtime/hostedLink.ts';
export { createPracticeRoom } from './realtime/practiceRoom.ts';
export { createGiftBoxes } from './rewards/giftBoxes.ts';
export { createStreamerRooms } from './rewards/streamerRooms.ts';
export { createShop } from './rewards/shop.ts';
export { createFeedback } from './site/feedback.ts';
export { createGameStore } from './site/gameStore.ts';
export { createGiftList } from './site/giftList.ts';
export { createLauncherStatus } from './site/launcherStatus.ts';
export { createSitePages } from './site/sitePages.ts';
export { createCoachReport } from './streams/coachReport.ts';
export { createNameVerification } from './streams/nameVerification.ts';
export { createLiveReports } from './streams/liveReports.ts';
export { createRelay } from './streams/relay.ts';
