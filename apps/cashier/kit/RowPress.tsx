import { StyleSheet } from 'react-native';
import { Press } from './Press';
import type { RowPressProps } from './rowPressProps';

/** A button of rows of which there are many. */
export const RowPress = ({ shrinks, style, about, ...props }: RowPressProps) => (
  <Press
    key={about}
    {...props}
    style={shrinks ? ({ pressed }) => [style, pressed && styles.shrunk] : style}
  />
);

const styles = StyleSheet.create({ shrunk: { transform: [{ scale: 0.97 }] } });
