/** Written by `npm run catalogue`, from the files it finds. */
export interface EnglishTexts {
  actions: typeof import('./en/actions.json');
  analytics: typeof import('./en/analytics.json');
  coach: typeof import('./en/coach.json');
  coachcue: typeof import('./en/coachcue.json');
  common: typeof import('./en/common.json');
  community: typeof import('./en/community.json');
  downloads: typeof import('./en/downloads.json');
  feedback: typeof import('./en/feedback.json');
  giftbox: typeof import('./en/giftbox.json');
  gifts: typeof import('./en/gifts.json');
  home: typeof import('./en/home.json');
  league: typeof import('./en/league.json');
  learn: typeof import('./en/learn.json');
  live: typeof import('./en/live.json');
  login: typeof import('./en/login.json');
  mcp: typeof import('./en/mcp.json');
  onboarding: typeof import('./en/onboarding.json');
  palette: typeof import('./en/palette.json');
  profile: typeof import('./en/profile.json');
  room: typeof import('./en/room.json');
  settings: typeof import('./en/settings.json');
  shop: typeof import('./en/shop.json');
  sounds: typeof import('./en/sounds.json');
  store: typeof import('./en/store.json');
  streak: typeof import('./en/streak.json');
  studio: typeof import('./en/studio.json');
  topbar: typeof import('./en/topbar.json');
}
