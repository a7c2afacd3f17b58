import { Image } from 'react-native';
import type { PhotoProps } from './photoProps';

/** A picture that says nothing of its own, for rows of which there are many. */
export const Photo = ({ uri, fit, style }: PhotoProps) => (
  <Image source={{ uri }} resizeMode={fit} style={style} />
);
