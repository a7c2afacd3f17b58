import { fixedStyle } from '../fixedStyle';
import { createLooks } from '../looks';
import type { LineDrawing } from './lineDrawing';

const look = createLooks((style) => ({ flexShrink: 0, ...(style as object) }));

/**
 * As a picture behind an empty element: there are dozens of icons on a screen. Drawn as elements of the page, each would
 * be laid out and painted by itself again, whatever changes beside it.
 */
export const drawLines: LineDrawing = ({ node }) => {
  const lines = node.map(([element, attributes]) => `<${element} ${written(attributes)}/>`).join('');
  return ({ size, color, strokeWidth, fill }) => {
    const pen = { color, stroke: color, 'stroke-width': strokeWidth, fill };
    const round = 'stroke-linecap="round" stroke-linejoin="round"';
    const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" ${written(pen)} ${round}>${lines}</svg>`;
    const backgroundImage = `url("data:image/svg+xml,${encodeURIComponent(drawing)}")`;
    return <div {...look(fixedStyle({ width: size, height: size, backgroundImage }))} />;
  };
};

const written = (attributes: object): string =>
  Object.entries(attributes)
    .map(([name, value]) => `${name}="${value}"`)
    .join(' ');
