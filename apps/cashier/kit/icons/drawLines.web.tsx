import { createElement } from 'react';
import type { LineDrawing } from './lineDrawing';

const rigid = { flexShrink: 0 };

/** As the browser's own element: there are dozens of icons on a screen, and the toolkit's take ten times as long. */
export const drawLines: LineDrawing = ({ node }) => {
  const lines = node.map(([element, attributes]) => createElement(element, attributes));
  return ({ size, color, strokeWidth, fill }) => (
    // biome-ignore lint/a11y/noSvgWithoutTitle: what it stands on has a name
    <svg
      xmlns="http://www.w3.org/2000/svg"
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill={fill}
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      style={rigid}
    >
      {lines}
    </svg>
  );
};
