import type { GameAndWidgetMessages } from '../../shared/channels.ts';
import { isRecord } from '../../shared/fields.ts';
import { GAMES_BY_ID } from '../../shared/games/games.ts';
import type { Handlers, MessageSender } from '../ipc/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { forwardToOverlays } from '../windows/forwardToOverlays.ts';

/**
 * A widget may be open on several pages, which all send the same message at the same time. Only the first one
 * within this time, in ms, is passed on.
 */
const DUPLICATE_MS = 1_500;

/**
 * Handles messages between the running game and its widgets: passes them on in both directions. The launcher
 * reads only the messages that it needs itself.
 */
export function createGameAndOverlayForwarders(
  { windows, game }: Pick<Launcher, 'windows' | 'game'>,
  now: () => number,
): Pick<
  Handlers,
  keyof GameAndWidgetMessages | 'lightning:strike' | 'inventory:use' | 'bindings:get-images'
> {
  const sendToGameAndOverlays = (channel: keyof GameAndWidgetMessages, payload: unknown) => {
    // Not validated here: the game and the widgets validate what they receive.
    const messageArgs = [payload] as unknown as GameAndWidgetMessages[typeof channel];
    game.send(channel, ...messageArgs);
    forwardToOverlays(windows, channel, ...messageArgs);
  };
  const forwardAlways = (channel: keyof GameAndWidgetMessages) => (_sender: unknown, payload: unknown) =>
    sendToGameAndOverlays(channel, payload);

  const forwardWhileOverlayShown =
    (channel: keyof GameAndWidgetMessages) => (_sender: unknown, payload: unknown) => {
      if (windows.isAnySurfaceOpen()) sendToGameAndOverlays(channel, payload);
    };

  const lastSentAt = new Map<string, number>();
  const isDuplicate = (key: string) => {
    const at = now();
    if (at - (lastSentAt.get(key) ?? -Infinity) < DUPLICATE_MS) return true;
    lastSentAt.set(key, at);
    return false;
  };

  /**
   * What the game has last reported about its tower: the game's id, and whether the tower stands. The round
   * timer, a widget, may report a won round although the tower has fallen, if it had lost its connection.
   * Such a report is ignored.
   */
  let tower: { gameId: string | null; stands: boolean } | null = null;
  const forwardTowerReport =
    (channel: 'tower:goal' | 'tower:goalLost', stands: boolean) => (_sender: unknown, payload: unknown) => {
      tower = { gameId: game.id, stands };
      if (windows.isAnySurfaceOpen()) sendToGameAndOverlays(channel, payload);
    };
  const forwardRoundEnd =
    (channel: 'tower:win' | 'tower:reset') =>
    ({ isFromHostedLink }: MessageSender, payload: unknown) => {
      // If the game hasn't reported a tower, only trust widgets on this computer. Anybody can open the hosted
      // link, the scene's public web address. A stranger there could make the game tear down a tower that
      // viewers are still building.
      const mayTowerStand = tower?.gameId === game.id ? tower?.stands : !isFromHostedLink;
      // A real round timer sends `tower:win` right before `tower:reset`. So ignore a reset without a win if
      // it comes from the hosted link.
      const hasWon =
        channel === 'tower:win' || now() - (lastSentAt.get('tower:win') ?? -Infinity) < DUPLICATE_MS;
      if (isFromHostedLink && !hasWon) return;
      if (!mayTowerStand || !windows.isAnySurfaceOpen() || isDuplicate(channel)) return;
      if (channel === 'tower:reset') tower = null;
      sendToGameAndOverlays(channel, payload);
    };

  return {
    'lightning:strike'() {
      game.send('lightning:strike');
      windows.sendToCaptureWindow('studio:forward', 'lightning:strike', null);
    },
    'inventory:use': (_sender, item) => game.send('inventory:use', item),
    'bindings:get-images': () => ({}),
    'lightning:simulate': forwardAlways('lightning:simulate'),
    'lightning:setThreshold': forwardAlways('lightning:setThreshold'),
    'powerup:setValue': forwardAlways('powerup:setValue'),
    'inventory:setBadge': forwardAlways('inventory:setBadge'),
    'meter:update': forwardAlways('meter:update'),
    'principal:state': forwardAlways('principal:state'),
    'bridge:win': forwardAlways('bridge:win'),
    'bindings:gift-images': forwardAlways('bindings:gift-images'),
    'audio:sfxVolume'(_sender, volume) {
      // Validated because the launcher saves the volume, and sends it to overlays that open later.
      if (typeof volume === 'number' && Number.isFinite(volume))
        sendToGameAndOverlays('audio:sfxVolume', volume);
    },
    'tower:goal': forwardTowerReport('tower:goal', true),
    'tower:goalLost': forwardTowerReport('tower:goalLost', false),
    'tower:timer': forwardWhileOverlayShown('tower:timer'),
    'duel:nuked': forwardWhileOverlayShown('duel:nuked'),
    'duel:saved': forwardWhileOverlayShown('duel:saved'),
    'duel:saveOff': forwardWhileOverlayShown('duel:saveOff'),
    'tower:win': forwardRoundEnd('tower:win'),
    'tower:reset': forwardRoundEnd('tower:reset'),
    'duel:save'(_sender, payload) {
      const side = isRecord(payload) ? payload.side : null;
      if ((side !== 0 && side !== 1) || !windows.isAnySurfaceOpen()) return;
      if (!GAMES_BY_ID.get(game.id ?? '')?.hasTowerDuel || isDuplicate(`duel:save ${side}`)) return;
      sendToGameAndOverlays('duel:save', { side });
    },
  };
}
