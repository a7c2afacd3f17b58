/*
 * Lets staff choose the style and the layout of the menu book, with a small drawn cover for each
 * style. Both choices are stored as preferences the moment they are tapped, so there is no save
 * button. A style nobody has chosen comes from the kind of business. The parent can put its own
 * control beside the layout choice, through children.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStrPref, useTextPref } from '../../api/outlet/settingsPrefs';
import { useT } from '../../i18n/I18nProvider';
import { Press } from '../../kit/Press';
import { Segmented } from '../../kit/settings/Segmented';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { MENU_BOOK_LAYOUT_PREF, MENU_BOOK_STYLE_PREF } from '../../menuBook/bookChoice';
import {
  BOOK_COVERS,
  type BookStyle,
  bookStyleOf,
  defaultBookStyle,
  isBookStyle,
  MENU_BOOK_LAYOUTS,
  pickerStyleOrder,
  recommendedBookStyles,
} from '../../menuBook/bookStyles';

/** How the book looks on this device. */
export function MenuBookLook({ outlet, children }: { outlet: Outlet; children?: ReactNode }) {
  const t = useT();
  const { business_type, vertical } = outlet;
  const [layout, setLayout] = useStrPref(MENU_BOOK_LAYOUT_PREF, 'mix', MENU_BOOK_LAYOUTS);
  // Kept as free text, so it may be empty or name a style that no longer exists. The next line
  // checks it before use.
  const [stored, setStyle] = useTextPref(MENU_BOOK_STYLE_PREF, '');
  // The default is only shown, not stored. Until staff tap a cover, it keeps following the
  // outlet's business type and vertical.
  const style = isBookStyle(stored) ? stored : bookStyleOf(defaultBookStyle(business_type, vertical));
  // Decides the order of the covers and which ones carry the hint that they fit. The others in the
  // list can be chosen all the same.
  const fitting = recommendedBookStyles(business_type, vertical);
  return (
    <View style={styles.look}>
      <View role="radiogroup" style={styles.covers}>
        {pickerStyleOrder(fitting).map((each) => (
          <MiniCover
            key={each}
            style={each}
            name={t(`guest.style.${each}`)}
            hint={fitting.includes(each) ? t('guest.style.fits') : undefined}
            selected={each === style}
            onPress={() => setStyle(each)}
          />
        ))}
      </View>
      <View style={styles.foot}>
        <Segmented
          options={MENU_BOOK_LAYOUTS.map((id) => ({ id, label: t(`guest.layout.${id}`) }))}
          value={layout}
          onChange={setLayout}
        />
        {children}
      </View>
    </View>
  );
}

/** A leaf of the book, small: its paper, its hand and its colour. */
function MiniCover(props: {
  style: BookStyle;
  name: string;
  hint?: string;
  selected: boolean;
  onPress: () => void;
}) {
  const theme = useThemeOnly();
  // The cover is painted in the book's own colours, whatever the till's theme is. Only the ring,
  // the name and the hint around it follow the theme.
  const { desk, leaf, ink, act, isSerif, corner } = BOOK_COVERS[props.style];
  // The ring keeps its border when not selected and only makes it transparent, so choosing a cover
  // doesn't shift the others. The two photo colours are also React keys and must differ.
  return (
    <Press
      role="radio"
      checked={props.selected}
      label={props.name}
      onPress={props.onPress}
      style={styles.choice}
    >
      <View style={[styles.ring, { borderColor: props.selected ? theme.text : 'transparent' }]}>
        <View style={[styles.cover, { backgroundColor: desk }]}>
          <View style={[styles.leaf, { backgroundColor: leaf }]}>
            <Text style={[styles.letters, isSerif && styles.serif, { color: ink }]}>Aa</Text>
            <View style={styles.photos}>
              {['#e3c9a6', '#cfdcc0'].map((photo) => (
                <View key={photo} style={[styles.photo, { backgroundColor: photo, borderRadius: corner }]} />
              ))}
            </View>
            <View style={[styles.line, { backgroundColor: ink }]} />
            <View style={[styles.line, styles.short, { backgroundColor: ink }]} />
            <View style={[styles.button, { backgroundColor: act, borderRadius: corner }]} />
          </View>
        </View>
      </View>
      <Text style={[styles.name, !props.selected && { color: theme.textSub }]}>{props.name}</Text>
      {props.hint && <MutedText style={styles.hint}>{props.hint}</MutedText>}
    </Press>
  );
}

/**
 * Some sizes depend on each other. The cover's radius of 8 plus the ring's padding of 3 and border
 * of 2 gives the ring's 13, which keeps the corners parallel. Across, 66 with twice 5 makes 76,
 * which fits the choice's 84. The button's automatic top margin takes up the height left over and
 * holds it at the foot of the leaf.
 */
const styles = StyleSheet.create({
  look: { gap: 16, paddingVertical: 16 },
  covers: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  choice: { width: 84, alignItems: 'center', gap: 2 },
  ring: { padding: 3, borderWidth: 2, borderRadius: 13, marginBottom: 4 },
  cover: { width: 66, height: 90, borderRadius: 8, padding: 4 },
  leaf: { flex: 1, borderRadius: 4, padding: 6, gap: 4 },
  letters: { fontSize: 12, lineHeight: 15, fontWeight: '600' },
  serif: { fontFamily: 'serif', fontWeight: '400' },
  photos: { flexDirection: 'row', gap: 4 },
  photo: { flex: 1, height: 20 },
  line: { height: 2, opacity: 0.35 },
  short: { width: '70%' },
  button: { height: 8, marginTop: 'auto' },
  name: { fontSize: 13, lineHeight: 17, fontWeight: '600', textAlign: 'center' },
  hint: { fontSize: 12, lineHeight: 15, textAlign: 'center' },
});
