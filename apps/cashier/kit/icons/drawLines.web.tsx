import { createLooks } from '../looks';
import type { LineDrawing } from './lineDrawing';

const look = createLooks((style) => style as object);

/**
 * As a picture behind an empty element: there are dozens of icons on a screen. Drawn as elements of the page, each would
 * be laid out and painted by itself again, whatever changes beside it.
 */
export const drawLines: LineDrawing = ({ node }) => {
  const lines = node.map(([element, attributes]) => `<${element} ${written(attributes)}/>`).join('');
  const known = new Map<string, object>();
  return ({ size, color, strokeWidth, fill }) => {
    const name = `${size} ${strokeWidth} ${color} ${fill}`;
    let style = known.get(name);
    if (!style) {
      const pen = written({ color, stroke: color, 'stroke-width': strokeWidth, fill });
      const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" ${pen} ${ROUND}>${lines}</svg>`;
      const backgroundImage = `url("data:image/svg+xml,${encodeURIComponent(drawing)}")`;
      style = { flexShrink: 0, width: size, height: size, backgroundImage };
      known.set(name, style);
    }
    return <div {...look(style)} />;
  };
};

const ROUND = 'stroke-linecap="round" stroke-linejoin="round"';

const written = (attributes: object): string =>
  Object.entries(attributes)
    .map(([name, value]) => `${name}="${value}"`)
    .join(' ');
