/*
 * Lets a developer browse the gallery: a list of pages on the left, switches for language, scheme
 * and size above, and the chosen page in an iframe. The four choices live in state here; three of
 * them form the iframe's address, which Gallery reads in the inner window, and the fourth sets its
 * measurements. State flows one way, so a change made inside the page does not move the switches.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { AppLang } from '../i18n/lang';
import { Press } from '../kit/Press';
import { MutedText, Text } from '../kit/text/Text';
import { SCHEME_IDS } from '../kit/theme/schemes';
import { useThemeOnly } from '../kit/theme/useTheme';
import { sections } from './pages';

const LANGS: readonly AppLang[] = ['ID', 'EN', '中'];
const SIZES = ['1280x800', '1024x768', '390x844', '390x480'] as const;

/** Each page runs in a window of its own, so that its sheets and its layout meet a real screen size. */
export function GalleryFrame() {
  // The title is the page's identity, both for the highlight in the list and for the lookup in the
  // inner window, so titles have to differ across all sections.
  const [title, setTitle] = useState(sections[0]?.pages[0]?.title ?? '');
  const [lang, setLang] = useState<AppLang>('ID');
  const [scheme, setScheme] = useState(SCHEME_IDS[0]!);
  const [size, setSize] = useState<(typeof SIZES)[number]>('1280x800');
  const theme = useThemeOnly();
  // "390x844" becomes 390 and 844, the iframe's width and height in pixels.
  const [width, height] = size.split('x').map(Number);
  // URLSearchParams escapes spaces, colons and "中". The address is also the iframe's key, so a new
  // title, scheme or language mounts a fresh window and drops the old page's state; a new size
  // merely resizes the running one.
  const address = `/?${new URLSearchParams({ gallery: title, scheme, lang })}`;

  return (
    <View style={[styles.frame, { backgroundColor: theme.frameBg }]}>
      <ScrollView style={styles.list} contentContainerStyle={styles.listContent}>
        {sections.map((section) => (
          <View key={section.name}>
            <MutedText style={styles.section}>{section.name}</MutedText>
            <Choice options={section.pages.map((page) => page.title)} value={title} onChange={setTitle} />
          </View>
        ))}
      </ScrollView>
      <View style={styles.stage}>
        <View style={styles.switches}>
          <Choice row options={LANGS} value={lang} onChange={setLang} />
          <Choice row options={SCHEME_IDS} value={scheme} onChange={setScheme} />
          <Choice row options={SIZES} value={size} onChange={setSize} />
        </View>
        <ScrollView horizontal>
          <ScrollView>
            <iframe key={address} src={address} title={title} style={{ width, height, border: 0 }} />
          </ScrollView>
        </ScrollView>
      </View>
    </View>
  );
}

/**
 * T is inferred from the options, so onChange hands back the exact union, such as AppLang, and not
 * a plain string. Options double as React keys and must be unique within one list.
 */
function Choice<T extends string>(props: {
  options: readonly T[];
  value: T;
  onChange: (value: T) => void;
  row?: boolean;
}) {
  const theme = useThemeOnly();
  return (
    <View style={props.row && styles.row}>
      {props.options.map((option) => (
        <Press
          key={option}
          selected={option === props.value}
          onPress={() => props.onChange(option)}
          style={[styles.option, option === props.value && { backgroundColor: theme.surface }]}
        >
          <Text style={{ fontSize: 13, fontWeight: option === props.value ? '700' : '500' }}>{option}</Text>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, flexDirection: 'row' },
  list: { width: 220, flexGrow: 0 },
  listContent: { padding: 12, gap: 12 },
  section: { fontSize: 12, fontWeight: '600', paddingHorizontal: 12, paddingVertical: 4 },
  stage: { flex: 1 },
  switches: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, paddingVertical: 8 },
  row: { flexDirection: 'row' },
  option: { height: 36, borderRadius: 10, paddingHorizontal: 12, justifyContent: 'center' },
});
