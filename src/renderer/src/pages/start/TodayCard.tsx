import { goToPage, openGamePage } from '../../app/navigation.ts';
import { type RoomRecord, useRoom } from '../../data/account/room.ts';
import { useFlags } from '../../data/launcher/launcherStatus.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { useNextGames } from './homeGames.ts';
import { RoomLinks } from './RoomLinks.tsx';
import { TodayRoom } from './TodayRoom.tsx';
import { TodayScene } from './TodayScene.tsx';
import { TodayWords } from './TodayWords.tsx';

interface CardProps {
  hasRooms?: boolean;
  room?: RoomRecord | null;
  isLoading?: boolean;
}

/** Leads to the game that the streamer will most likely play next, and to their room. */
export const TodayCard = () => (useFlags().rooms ? <CardWithRoom /> : <Card />);

const CardWithRoom = () => <Card hasRooms {...useRoom()} />;

function Card({ hasRooms = false, room = null, isLoading = false }: CardProps) {
  const t = useTranslator();
  const game = useNextGames()[0];
  return (
    <section className="relative overflow-hidden rounded-2xl bg-zl-panel">
      {room ? <TodayRoom room={room} /> : !isLoading && <TodayScene game={game} />}
      <div className="pointer-events-none relative flex min-h-80 max-w-xl flex-col items-start justify-center gap-4 px-7 py-6 *:pointer-events-auto md:max-w-[46%] @5xl:min-h-96 @5xl:max-w-[min(36rem,40%)]">
        <TodayWords />
        <Button
          variant="primary"
          icon="play"
          onClick={() => (game ? openGamePage(game.id) : goToPage('home', { tab: 'discover' }))}
        >
          {game ? t('room.today.play', { game: game.title }) : t('room.today.pick')}
        </Button>
        {hasRooms && <RoomLinks room={room} />}
      </div>
    </section>
  );
}
