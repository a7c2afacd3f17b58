/*
 * Lists numbered things to check when a printer can't be used, below the error itself if there is
 * one. The device's transport picks the list. The tables hold translation keys, not texts, so they
 * can be built on load and still follow the language at render.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PrinterDevice } from '../printerDevice';
import { jobErrorLine } from '../printerErrors';
import { goesByServer } from '../serverLink';

/**
 * The title key is also the React key of its row, so it must not occur twice within one list.
 */
type Tip = [titleKey: string, textKey: string];

/**
 * Serves every transport that has no list in TIPS, so 'serial' and 'log' get these as well.
 */
const BLUETOOTH: Tip[] = [
  ['printerSetup.error.bt1', 'printerSetup.error.bt1Sub'],
  ['printerSetup.error.bt2', 'printerSetup.error.bt2Sub'],
  ['printerSetup.error.bt3', 'printerSetup.error.bt3Sub'],
];
/**
 * Built once on load, so the way to the network is settled then: the second tip for lan reads
 * lan2ByServerSub where slips go by the server, and lan2Sub elsewhere. The order here gives the
 * numbers on screen.
 */
const TIPS: Partial<Record<PrinterDevice['transport'], Tip[]>> = {
  usb: [
    ['printerSetup.error.bt1', 'printerSetup.error.usb1Sub'],
    ['printerSetup.error.usb2', 'printerSetup.error.usb2Sub'],
    ['printerSetup.error.usb3', 'printerSetup.error.usb3Sub'],
  ],
  lan: [
    ['printerSetup.error.bt1', 'printerSetup.error.bt1Sub'],
    ['printerSetup.error.lan2', `printerSetup.error.lan2${goesByServer('lan') ? 'ByServer' : ''}Sub`],
    ['printerSetup.error.lan3', 'printerSetup.error.lan3Sub'],
  ],
};

/** What to look at, the likeliest first. */
export function ErrorStep({ device, error }: { device: PrinterDevice; error: string }) {
  const t = useT();
  const theme = useThemeOnly();
  return (
    <View style={styles.step}>
      {error !== '' && <Note tone="danger">{jobErrorLine(error, t)}</Note>}
      {(TIPS[device.transport] ?? BLUETOOTH).map(([titleKey, textKey], at) => (
        <View key={titleKey} style={styles.tip}>
          <View style={[styles.number, { backgroundColor: theme.chip }]}>
            <SubText style={styles.figure}>{at + 1}</SubText>
          </View>
          <View style={styles.words}>
            <Text style={styles.title}>{t(titleKey)}</Text>
            <SubText style={styles.text}>{t(textKey)}</SubText>
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  step: { gap: 16, paddingTop: 4 },
  tip: { flexDirection: 'row', gap: 14 },
  number: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  figure: { fontSize: 14, lineHeight: 18, fontWeight: '700' },
  words: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  text: { fontSize: 14, lineHeight: 20 },
});
