/*
 * Draws the theme's colours as labelled swatches, read from the theme objects themselves, so a new
 * token appears without a change here. Plain colours go through Swatches, for the tablet theme and
 * the phone theme alike; grouped tones, which hold three colours each, go through Tones. The hooks
 * supply the current scheme, so the pages follow the scheme switch.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from '../kit/text/Text';
import type { ToneGroup } from '../kit/theme/cashierTheme';
import { usePhoneTheme } from '../kit/theme/phoneTheme';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { GalleryPage } from './pages';

function Swatches({ tokens }: { tokens: object }) {
  const { surfaceBorder } = useThemeOnly();
  // Themes also hold gradients, tone groups and other values that are no single colour. Only
  // strings starting with "#" or "rgba" pass; a colour written as a name or as "rgb(" would be
  // left out.
  const colors = Object.entries(tokens).filter(
    ([, value]) => typeof value === 'string' && /^(#|rgba)/.test(value),
  );
  return (
    <View style={styles.row}>
      {colors.map(([name, color]) => (
        <View key={name} style={styles.cell}>
          <View style={[styles.swatch, { backgroundColor: color, borderColor: surfaceBorder }]} />
          <Text style={styles.name}>{name}</Text>
        </View>
      ))}
    </View>
  );
}

function Tones() {
  const theme = useThemeOnly();
  // The cast rests on a naming rule: a token whose name starts with "tones" must be a group with
  // bg, fg and border. The label drops the prefix, so tonesGold reads "Gold".
  const tones = Object.entries(theme).filter(([name]) => name.startsWith('tones')) as [string, ToneGroup][];
  return (
    <View style={styles.row}>
      {tones.map(([name, { bg, fg, border }]) => (
        <View key={name} style={[styles.tone, { backgroundColor: bg, borderColor: border }]}>
          <Text style={{ color: fg, fontWeight: '700' }}>{name.replace('tones', '')}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * Components rather than plain calls in the page list, because they use hooks.
 */
const Tablet = () => <Swatches tokens={useThemeOnly()} />;
const Phone = () => <Swatches tokens={usePhoneTheme()} />;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  cell: { width: 104, gap: 4 },
  swatch: { height: 44, borderRadius: 14, borderWidth: 1 },
  name: { fontSize: 12 },
  tone: { height: 44, borderRadius: 14, borderWidth: 2, paddingHorizontal: 16, justifyContent: 'center' },
});

export const pages: GalleryPage[] = [
  {
    title: 'Colours',
    render: () => (
      <>
        <Tones />
        <Tablet />
      </>
    ),
  },
  { title: 'Phone colours', render: () => <Phone /> },
];
