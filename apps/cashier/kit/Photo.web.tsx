import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { PhotoProps } from './photoProps';

/** At once and in one element: the toolkit's image draws itself three times, as it follows its own loading. */
export const Photo = ({ uri, fit, style }: PhotoProps) => {
  const picture: object = { backgroundImage: `url("${uri}")` };
  return <View style={[styles.photo, styles[fit], style as StyleProp<ViewStyle>, picture]} />;
};

const styles = StyleSheet.create({
  photo: { backgroundPosition: 'center', backgroundRepeat: 'no-repeat' } as object,
  cover: { backgroundSize: 'cover' } as object,
  contain: { backgroundSize: 'contain' } as object,
});
