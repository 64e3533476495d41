import { mixColors, type GameStyle } from './gameStyle.ts';

export const BLOCK_HEIGHT = 58;
const BLOCK_WIDTH = 176;
const INK = '#241238';

/** Draws a block of each color in advance. Copying these pictures is faster than drawing each block anew. */
function createBlockSprites(style: GameStyle): HTMLCanvasElement[] {
  return style.blockColors.map((color) => {
    const sprite = document.createElement('canvas');
    sprite.width = (BLOCK_WIDTH + 20) * 2;
    sprite.height = (BLOCK_HEIGHT + 20) * 2;
    const context = sprite.getContext('2d');
    if (!context) return sprite;
    context.scale(2, 2);
    context.translate(10, 10);
    const side = context.createLinearGradient(0, 0, 0, BLOCK_HEIGHT);
    side.addColorStop(0, mixColors(color, '#ffffff', 0.3));
    side.addColorStop(0.35, color);
    side.addColorStop(1, mixColors(color, INK, 0.32));
    context.fillStyle = side;
    context.beginPath();
    context.roundRect(0, 1, BLOCK_WIDTH, BLOCK_HEIGHT + 1, 19);
    context.fill();
    context.fillStyle = 'rgb(255 255 255 / .42)';
    context.beginPath();
    context.roundRect(18, 8, BLOCK_WIDTH - 68, 8, 4);
    context.arc(BLOCK_WIDTH - 32, 12, 4, 0, 7);
    context.fill();
    context.strokeStyle = mixColors(color, INK, 0.2);
    context.lineWidth = 2.5;
    context.setLineDash([7, 7]);
    context.beginPath();
    context.moveTo(14, BLOCK_HEIGHT - 13);
    context.lineTo(BLOCK_WIDTH - 14, BLOCK_HEIGHT - 13);
    context.stroke();
    return sprite;
  });
}

interface TowerTopPosition {
  x: number;
  y: number;
}

export interface Tower {
  /**
   * Draws the tower. `base` is the position of its foot, and `visibleHeight` the height of the visible area
   * in pixels. Blocks below that area aren't drawn. Returns the position of the tower's top.
   */
  draw(
    context: CanvasRenderingContext2D,
    base: { x: number; groundY: number; visibleHeight: number },
    blockCount: number,
    sway: number,
    elapsedSeconds: number,
  ): TowerTopPosition;
}

export function createTower(style: GameStyle): Tower {
  const sprites = createBlockSprites(style);
  return {
    draw(context, { x, groundY, visibleHeight }, blockCount, sway, elapsedSeconds) {
      // The higher a block, the more it sways.
      const getSwayOffset = (index: number) => {
        const closenessToTop = Math.max(0, index - blockCount + 14) / 14;
        return closenessToTop ** 2 * (Math.sin(elapsedSeconds * 1.5) * 7 + sway);
      };
      const lowestIndex = Math.max(0, Math.floor((groundY - visibleHeight) / BLOCK_HEIGHT) - 1);
      for (let index = lowestIndex; index < blockCount; index++) {
        const addedShare = Math.min(1, blockCount - index);
        const sprite = sprites[index % sprites.length];
        if (!sprite) continue;
        const offset = ((index * 37) % 13) - 6 + getSwayOffset(index);
        const top = groundY - (index + addedShare) * BLOCK_HEIGHT;
        const width = BLOCK_WIDTH + 20;
        context.drawImage(sprite, x - width / 2 + offset, top - 10, width, (BLOCK_HEIGHT + 20) * addedShare);
      }
      return { x: x + getSwayOffset(blockCount), y: groundY - blockCount * BLOCK_HEIGHT };
    },
  };
}
