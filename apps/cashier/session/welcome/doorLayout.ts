/** The picture's own shape, in the units of its drawing. */
export const FLOOR_VIEWBOX = { x: 540, y: 92, width: 644, height: 548 };
/**
 * About 1.175, so a picture 338 wide is 288 high.
 */
const ASPECT = FLOOR_VIEWBOX.width / FLOOR_VIEWBOX.height;

/** Room for the buttons below the text. */
export const DOOR_BUTTONS_H = 140;
const MAX_WIDTH = 1320;
/** Title and subtitle, the largest first. */
const TYPE_SCALE = [
  [50, 17],
  [40, 16],
  [32, 15],
  [26, 14],
] as const;

/**
 * Estimates wrapped lines from an average character width. It gives at least one line, and the
 * inner limit keeps a width of 0 from dividing.
 */
const lines = (characters: number, characterWidth: number, width: number) =>
  Math.max(1, Math.ceil((characters * characterWidth) / Math.max(1, width)));
const nearest = (value: number) => Math.floor(value + 0.5);

/** What title and subtitle take on a phone. */
export function phoneWelcomeTextH(windowWidth: number, fontScale = 1): number {
  // At 390 wide this is 338. The title needs 25 * 16.24 = 406, so 2 lines or 66; the subtitle
  // needs 716.3, so 3 lines or 66; the total is 8 + 66 + 10 + 66 = 150.
  const width = Math.max(1, windowWidth - 52);
  const scale = Math.max(1, fontScale);
  const title = lines(25, 16.24 * scale, width) * Math.ceil(33 * scale);
  return 8 + title + 10 + lines(95, 7.54 * scale, width) * Math.ceil(22 * scale);
}

/** How large the picture may be on a phone; null where none fits. */
export function phoneWelcomeScene(
  windowWidth: number,
  windowHeight: number,
  fontScale = 1,
): { w: number; h: number } | null {
  const w = Math.min(windowWidth - 52, 420);
  const room = windowHeight - phoneWelcomeTextH(windowWidth, fontScale);
  if (nearest(w / ASPECT) <= room) return { w, h: nearest(w / ASPECT) };
  // Too low for the full width, the picture shrinks by height: a room of 190 gives 223 by 190.
  // Below 120 it is dropped.
  const h = Math.floor(room);
  return h < 120 ? null : { w: Math.floor(h * ASPECT), h };
}

export interface DoorLayout {
  mode: 'side' | 'stacked' | 'plain';
  maxW: number;
  padX: number;
  gap: number;
  textW: number;
  textH: number;
  titleSize: number;
  subSize: number;
  sceneW: number;
  sceneH: number;
}

const textHeight = (title: number, sub: number, width: number) =>
  lines(26, 0.58 * title, width) * nearest(1.12 * title) +
  14 +
  lines(90, 0.52 * sub, width) * nearest(1.5 * sub) +
  DOOR_BUTTONS_H;

/** Text and picture in a wide window: beside each other, one above the other, or without the picture. */
export function doorLayout(windowWidth: number, windowHeight: number): DoorLayout {
  const padX = windowWidth >= 1024 ? 72 : windowWidth >= 700 ? 40 : 20;
  const width = Math.max(0, Math.min(windowWidth, MAX_WIDTH) - 2 * padX);
  const height = Math.max(0, windowHeight - 80 - 52);
  const frame = { maxW: MAX_WIDTH, padX };

  // Tries the type sizes from the largest down and returns the first that leaves a picture at
  // least 140 high, or null. For 1280 by 800 side by side, the text is 440 by 318 with a title of
  // 50, and the picture 647 by 551.
  const candidate = (mode: 'side' | 'stacked'): DoorLayout | null => {
    const isSide = mode === 'side';
    if (isSide && windowWidth < 720) return null;
    const gap = isSide ? (windowWidth >= 1024 ? 48 : 32) : 24;
    const textW = isSide ? Math.min(440, Math.max(280, nearest(0.46 * width))) : Math.min(440, width);
    for (const [titleSize, subSize] of TYPE_SCALE) {
      const textH = textHeight(titleSize, subSize, textW);
      // A title of 50 needs a text width of 437.5, and one of 32 needs 280, the least that the
      // side mode gives.
      if (titleSize > textW / 8.75 || textH > height) continue;
      const roomW = isSide ? width - textW - gap : width;
      const roomH = isSide ? height : height - textH - gap;
      const sceneH = Math.floor(Math.min(roomH, roomW / ASPECT, 640));
      if (sceneH < 140) continue;
      const sceneW = Math.floor(sceneH * ASPECT);
      return { ...frame, mode, gap, textW, textH, titleSize, subSize, sceneW, sceneH };
    }
    return null;
  };

  const side = candidate('side');
  const stacked = candidate('stacked');
  // Side by side wins in a window at least as wide as high; in a taller one it must match the
  // stacked picture's height.
  if (side && (windowWidth >= windowHeight || !stacked || side.sceneH >= stacked.sceneH)) return side;
  if (stacked) return stacked;
  const textW = Math.min(440, width);
  // Without a picture the largest fitting type is taken, and the smallest even where it does not
  // fit, so there is always a layout.
  const [titleSize, subSize] =
    TYPE_SCALE.find(([title, sub]) => title <= textW / 8.75 && textHeight(title, sub, textW) <= height) ??
    TYPE_SCALE[3];
  const textH = textHeight(titleSize, subSize, textW);
  return { ...frame, mode: 'plain', gap: 0, textW, textH, titleSize, subSize, sceneW: 0, sceneH: 0 };
}
