import { mixColors, type GameStyle } from './gameStyle.ts';

export const BLOCK_HEIGHT = 58;
const WIDTH = 176;
const INK = '#241238';

/** Draws a block of each color in advance. Copying these pictures is faster than drawing each block anew. */
function createBlockSprites(style: GameStyle): HTMLCanvasElement[] {
  return style.blocks.map((colour) => {
    const sprite = document.createElement('canvas');
    sprite.width = (WIDTH + 20) * 2;
    sprite.height = (BLOCK_HEIGHT + 20) * 2;
    const canvas = sprite.getContext('2d');
    if (!canvas) return sprite;
    canvas.scale(2, 2);
    canvas.translate(10, 10);
    const side = canvas.createLinearGradient(0, 0, 0, BLOCK_HEIGHT);
    side.addColorStop(0, mixColors(colour, '#ffffff', 0.3));
    side.addColorStop(0.35, colour);
    side.addColorStop(1, mixColors(colour, INK, 0.32));
    canvas.fillStyle = side;
    canvas.beginPath();
    canvas.roundRect(0, 1, WIDTH, BLOCK_HEIGHT + 1, 19);
    canvas.fill();
    canvas.fillStyle = 'rgb(255 255 255 / .42)';
    canvas.beginPath();
    canvas.roundRect(18, 8, WIDTH - 68, 8, 4);
    canvas.arc(WIDTH - 32, 12, 4, 0, 7);
    canvas.fill();
    canvas.strokeStyle = mixColors(colour, INK, 0.2);
    canvas.lineWidth = 2.5;
    canvas.setLineDash([7, 7]);
    canvas.beginPath();
    canvas.moveTo(14, BLOCK_HEIGHT - 13);
    canvas.lineTo(WIDTH - 14, BLOCK_HEIGHT - 13);
    canvas.stroke();
    return sprite;
  });
}

export interface Tower {
  /**
   * Draws the tower, which is `height` blocks high. `base` is its foot, and `visible` the height of the
   * visible area in pixels. Returns the position of the tower's top.
   */
  draw(
    canvas: CanvasRenderingContext2D,
    base: { x: number; ground: number; visible: number },
    height: number,
    sway: number,
    time: number,
  ): { x: number; y: number };
}

export function createTower(style: GameStyle): Tower {
  const sprites = createBlockSprites(style);
  return {
    draw(canvas, { x, ground, visible }, height, sway, time) {
      // The higher a block, the more it sways.
      const getLean = (index: number) => {
        const topness = Math.max(0, index - height + 14) / 14;
        return topness ** 2 * (Math.sin(time * 1.5) * 7 + sway);
      };
      const lowestIndex = Math.max(0, Math.floor((ground - visible) / BLOCK_HEIGHT) - 1);
      for (let index = lowestIndex; index < height; index++) {
        const visibleShare = Math.min(1, height - index);
        const sprite = sprites[index % sprites.length];
        if (!sprite) continue;
        const offset = ((index * 37) % 13) - 6 + getLean(index);
        const top = ground - (index + visibleShare) * BLOCK_HEIGHT;
        const width = WIDTH + 20;
        canvas.drawImage(sprite, x - width / 2 + offset, top - 10, width, (BLOCK_HEIGHT + 20) * visibleShare);
      }
      return { x: x + getLean(height), y: ground - height * BLOCK_HEIGHT };
    },
  };
}
