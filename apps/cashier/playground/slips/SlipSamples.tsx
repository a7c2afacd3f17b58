/*
 * Previews the sample slips on paper of a chosen width and in a chosen language. A new language is
 * loaded first, and the slips are built once that load has ended; a new width builds them again at
 * once. Each build ends in either bytes, which are drawn as paper, or an error, which is shown in
 * their place.
 */
import { useEffect, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { type AppLang, LANG_ORDER } from '../../i18n/lang';
import { ensureLangLoaded } from '../../i18n/translate';
import { Note } from '../../kit/settings/Note';
import { Segmented } from '../../kit/settings/Segmented';
import { SubText, Text } from '../../kit/text/Text';
import {
  RECEIPT_WIDTH,
  RECEIPT_WIDTH_80,
  RECEIPT_WIDTH_80_42,
  withPreviewNoRaster,
  withReceiptWidth,
} from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { sampleSlips } from './sampleSlips';

const WIDTHS = [
  { id: RECEIPT_WIDTH, label: '58mm · 32 kolom' },
  { id: RECEIPT_WIDTH_80, label: '80mm · 48 kolom' },
  { id: RECEIPT_WIDTH_80_42, label: '80mm · 42 kolom' },
];

/** Each slip as it would come out of a printer of this width; one that can't be built says why. */
export function SlipSamples() {
  // Used both to build the bytes and to draw them; with two different widths the lines would break
  // in the wrong places.
  const [columns, setColumns] = useState(RECEIPT_WIDTH);
  const [lang, setLang] = useState<AppLang>('ID');
  const [loaded, setLoaded] = useState<AppLang | null>(null);
  useEffect(() => {
    // Runs after a failed load too, so the slips still get their turn instead of staying away.
    void ensureLangLoaded(lang).finally(() => setLoaded(lang));
  }, [lang]);
  // A build is told only its language, so it has to run inside both wrappers for the width to
  // reach it.
  const slips = useMemo(
    () =>
      loaded === lang
        ? sampleSlips.map(({ id, title, note, build }) => ({
            id,
            title,
            note,
            ...attempt(() => withReceiptWidth(columns, () => withPreviewNoRaster(() => build(lang)))),
          }))
        : [],
    [columns, lang, loaded],
  );
  return (
    <View style={styles.slips}>
      <Segmented options={LANG_ORDER.map((id) => ({ id, label: id }))} value={lang} onChange={setLang} />
      <ScrollView horizontal style={styles.choice} showsHorizontalScrollIndicator={false}>
        <Segmented options={WIDTHS} value={columns} onChange={setColumns} />
      </ScrollView>
      {slips.map(({ id, title, note, bytes, error }) => (
        <View key={id} style={styles.slip}>
          <Text style={styles.title}>{title}</Text>
          {note && <SubText>{note}</SubText>}
          {error && <Note tone="danger">{error}</Note>}
          {bytes && (
            <ScrollView horizontal contentContainerStyle={styles.paper}>
              <PaperSlip bytes={bytes} columns={columns} />
            </ScrollView>
          )}
        </View>
      ))}
    </View>
  );
}

/**
 * Catches what a build throws, so one broken slip doesn't take the others down. An Error with the
 * message "no lines" reads as "build crash — Error: no lines".
 */
function attempt(build: () => Uint8Array): { bytes?: Uint8Array; error?: string } {
  try {
    return { bytes: build() };
  } catch (error) {
    return { error: `build crash — ${error}` };
  }
}

const styles = StyleSheet.create({
  slips: { gap: 14 },
  choice: { flexGrow: 0 },
  slip: { gap: 6 },
  title: { fontSize: 16, lineHeight: 22, fontWeight: '700' },
  paper: { padding: 8 },
});
