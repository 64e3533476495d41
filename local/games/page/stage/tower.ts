import { mix, type Look } from './look.ts';

export const BLOCK_HEIGHT = 58;
const WIDTH = 176;
const INK = '#241238';

/** One soft block of each colour, drawn once. */
function blockSprites(look: Look): HTMLCanvasElement[] {
  return look.blocks.map((colour) => {
    const sprite = document.createElement('canvas');
    sprite.width = (WIDTH + 20) * 2;
    sprite.height = (BLOCK_HEIGHT + 20) * 2;
    const canvas = sprite.getContext('2d');
    if (!canvas) return sprite;
    canvas.scale(2, 2);
    canvas.translate(10, 10);
    const side = canvas.createLinearGradient(0, 0, 0, BLOCK_HEIGHT);
    side.addColorStop(0, mix(colour, '#ffffff', 0.3));
    side.addColorStop(0.35, colour);
    side.addColorStop(1, mix(colour, INK, 0.32));
    canvas.fillStyle = side;
    canvas.beginPath();
    canvas.roundRect(0, 1, WIDTH, BLOCK_HEIGHT + 1, 19);
    canvas.fill();
    canvas.fillStyle = 'rgb(255 255 255 / .42)';
    canvas.beginPath();
    canvas.roundRect(18, 8, WIDTH - 68, 8, 4);
    canvas.arc(WIDTH - 32, 12, 4, 0, 7);
    canvas.fill();
    canvas.strokeStyle = mix(colour, INK, 0.2);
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
  /** Draws the blocks up to `height` around the point where the tower stands; answers where its top is. */
  draw(
    canvas: CanvasRenderingContext2D,
    at: { x: number; ground: number; visible: number },
    height: number,
    sway: number,
    time: number,
  ): { x: number; y: number };
}

export function createTower(look: Look): Tower {
  const sprites = blockSprites(look);
  return {
    draw(canvas, { x, ground, visible }, height, sway, time) {
      // The upper blocks lean the most, and only those that can be seen are drawn.
      const lean = (index: number) => {
        const upper = Math.max(0, index - height + 14) / 14;
        return upper ** 2 * (Math.sin(time * 1.5) * 7 + sway);
      };
      const lowest = Math.max(0, Math.floor((ground - visible) / BLOCK_HEIGHT) - 1);
      for (let index = lowest; index < height; index++) {
        const grown = Math.min(1, height - index);
        const sprite = sprites[index % sprites.length];
        if (!sprite) continue;
        const offset = ((index * 37) % 13) - 6 + lean(index);
        const top = ground - (index + grown) * BLOCK_HEIGHT;
        const width = WIDTH + 20;
        canvas.drawImage(sprite, x - width / 2 + offset, top - 10, width, (BLOCK_HEIGHT + 20) * grown);
      }
      return { x: x + lean(height), y: ground - height * BLOCK_HEIGHT };
    },
  };
}
