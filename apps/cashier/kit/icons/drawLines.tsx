import { type ComponentType, createElement } from 'react';
import Svg, { Circle, Ellipse, Line, Path, Polyline, Rect } from 'react-native-svg';
import type { LineDrawing } from './lineDrawing';

const elements: Record<string, ComponentType<object>> = {
  circle: Circle,
  ellipse: Ellipse,
  line: Line,
  path: Path,
  polyline: Polyline,
  rect: Rect,
};
const rigid = [{ flexShrink: 0 }];

export const drawLines: LineDrawing = ({ node }) => {
  const lines = node.map(([element, attributes]) => createElement(elements[element]!, attributes));
  return ({ size, color, strokeWidth, fill }) => (
    <Svg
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
    </Svg>
  );
};
