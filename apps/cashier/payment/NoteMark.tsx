import { View } from 'react-native';

/** As the notes themselves are coloured, so that the hand finds them in the drawer. */
const NOTE_COLOURS: Record<number, string> = {
  100000: '#D9534F',
  50000: '#3B7DC4',
  20000: '#3E9B63',
  10000: '#8A5FB0',
  5000: '#B5793F',
  2000: '#8B95A3',
  1000: '#9AA83A',
};
const COIN_COLOUR = '#A3ACB9';

/** A note or coin, drawn small. */
export function NoteMark({ denom, height }: { denom: number; height: number }) {
  const note = NOTE_COLOURS[denom];
  return (
    <View
      style={{
        height,
        width: note ? Math.round(height * 1.86) : height,
        borderRadius: note ? Math.round(height * 0.2) : height / 2,
        backgroundColor: note ?? COIN_COLOUR,
      }}
    />
  );
}
