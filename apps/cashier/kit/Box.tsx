import { View } from 'react-native';
import type { BoxProps } from './boxProps';

/** A view that only holds others, for rows of which there are many. What lies over others in it needs its `relative`. */
export const Box = (props: BoxProps) => <View {...props} />;
