/** Something that waits for a person, and what leads to it. */
export interface Attention {
  count: number;
  onPress: () => void;
}
