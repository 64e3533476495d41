/**
 * All features of the local services, one in each line. A feature is a function that receives the
 * `ServiceContext` and returns a `Feature`. If two branches each add a line, Git keeps both (see
 * `.gitattributes`).
 */

export { createAccountsService } from './accounts/accountsService.ts';
export { createCoachService } from './cohost/coachService.ts';
export { createCohostService } from './cohost/cohostService.ts';
export { createCommunityService } from './community/communityService.ts';
export { createRequestControls } from './http/requestControls.ts';
export { createPublishedGamesListing } from './playground/publishedGamesListing.ts';
export { createSavedGames } from './playground/savedGames.ts';
export { createLeague } from './progress/league.ts';
export { createPastYearSimulation } from './progress/pastYear.ts';
export { createWeeklyStreak } from './progress/weeklyStreak.ts';
export { createGameNamespace } from './realtime/gameNamespace.ts';
export { createHostedLink } from './realtime/hostedLink.ts';
export { createPracticeRoomService } from './realtime/practiceRoomService.ts';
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
