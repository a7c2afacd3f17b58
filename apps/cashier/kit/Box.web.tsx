import { StyleSheet } from 'react-native';
import type { BoxProps } from './boxProps';
import { createLooks } from './looks';

const boxLook = createLooks((style) => ({ ...BOX, ...StyleSheet.flatten(style) }));

/** As the browser's own element: the toolkit's takes ten times as long, and gives each a layer of its own. */
export const Box = ({ style, children }: BoxProps) => <div {...boxLook(style)}>{children}</div>;

const BOX = {
  boxSizing: 'border-box',
  borderWidth: 0,
  borderStyle: 'solid',
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  minWidth: 0,
  minHeight: 0,
} as const;
