import type { ImageStyle, StyleProp } from 'react-native';

export interface PhotoProps {
  uri: string;
  fit: 'cover' | 'contain';
  style?: StyleProp<ImageStyle>;
}
