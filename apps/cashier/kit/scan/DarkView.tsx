import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

/** Stands where a camera's picture comes. */
export const DarkView = ({ style }: { style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.dark, style]} />
);

const styles = StyleSheet.create({ dark: { backgroundColor: '#0B1220' } });
