/**
 * All features of the local services, one in each line. A feature is a function that receives the
 * `LocalServicesContext` and returns a `ServiceFeature`. If two branches each add a line, Git keeps both (see
 * `.gitattributes`).
 */

export { createAccountsService } from './accounts/accountsService.ts';
export { createCoachService } from './coach/coachService.ts';
export { createCohostService } from './cohost/cohostService.ts';
export { createCommunityService } from './community/communityService.ts';
export { createTestControlsForRequests } from './http/requestTestControls.ts';
export { createPublishedGamesService } from './playground/publishedGamesListing.ts';
export { createSavedGamesService } from './playground/savedGames.ts';
export { createLeagueService } from './progress/league.ts';
export { createPastYearSimulation } from './progress/pastYear.ts';
export { createWeeklyStreakService } from './progress/weeklyStreak.ts';
export { createGameConnectionService } from './realtime/gameConnectionService.ts';
export { createHostedLinkService } from './realtime/hostedLinkService.ts';
export { createPracticeTikTokRoomService } from './realtime/practiceTikTokRoomService.ts';
export { createGiftBoxService } from './rewards/giftBoxService.ts';
export { createVirtualRoomService } from './rewards/virtualRooms.ts';
export { createShopService } from './rewards/shop.ts';
export { createFeedbackService } from './site/feedback.ts';
export { createGameDownloadService } from './site/gameDownloadService.ts';
export { createGiftListService } from './site/giftList.ts';
export { createLauncherStatusService } from './site/launcherStatus.ts';
export { createSitePagesService } from './site/sitePages.ts';
export { createCoachReportService } from './coach/coachReportService.ts';
export { createNameVerificationService } from './streams/nameVerification.ts';
export { createLauncherReportService } from './streams/launcherReportService.ts';
export { createTikTokRelayService } from './streams/tikTokRelayService.ts';
