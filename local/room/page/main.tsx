import { createRoot } from 'react-dom/client';
import './room.css';
import { RoomPage } from './RoomPage.tsx';

const root = document.getElementById('root');
if (root) createRoot(root).render(<RoomPage />);
