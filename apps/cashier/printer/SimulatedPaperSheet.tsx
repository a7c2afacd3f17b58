/*
 * Shows the slips that simulated printers kept, in a sheet whose open state lives in a store, so
 * that code elsewhere, such as a toast, can open it. Each slip's raw bytes serve three ends: they
 * are decoded to see whether there is text, drawn as paper, and turned into HTML for the
 * platform's print page.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useStore } from '../platform/createStore';
import { printPage } from '../platform/printer/printPage';
import { linesFromBytes } from './escposPreview';
import { PaperSlip } from './PaperSlip';
import { dotsToCols, paperDotsFor } from './paperWidth';
import { clockLabel } from './printerPill';
import { TextLink } from './setup/parts';
import { simulatedPaperOpen } from './simulatedPaper';
import { type SimulatedSlip, simulatedSlips } from './simulatedPrinter';
import { slipHtml } from './slipHtml';

/** What the simulated printers printed, hanging one below the other, the newest on top. */
export function SimulatedPaperSheet() {
  const t = useT();
  const theme = useThemeOnly();
  const slips = useStore(simulatedSlips);
  const close = () => simulatedPaperOpen.set(false);
  return (
    <ModalSheet
      open={useStore(simulatedPaperOpen)}
      onClose={close}
      title={t('printer.simulated.title')}
      subtitle={t(slips.length > 0 ? 'printer.simulated.sub' : 'printer.simulated.empty')}
      width={440}
      padBody={false}
    >
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        {slips.map((slip) => (
          <Slip key={slip.id} slip={slip} />
        ))}
      </View>
    </ModalSheet>
  );
}

/**
 * Markers and the blank lines around the text don't count as written, so bytes that decode to
 * [DRAWER] alone give a caption with neither paper nor print link.
 */
function Slip({ slip }: { slip: SimulatedSlip }) {
  const t = useT();
  // A pulse for the drawer leaves no paper.
  const isWritten = linesFromBytes(slip.bytes).length > 0;
  // The link also needs printPage, which can be absent. The columns come from the paper of the
  // slip's own printer, not from the width set for receipts.
  return (
    <View style={styles.slip}>
      <View style={styles.caption}>
        <View style={styles.words}>
          <Text style={styles.label}>{slip.label}</Text>
          <MutedText style={styles.about}>{`${clockLabel(slip.at)} · ${slip.printer.name}`}</MutedText>
        </View>
        {printPage && isWritten && (
          <TextLink
            label={t('printer.simulated.inBrowser')}
            icon={I.Print}
            onPress={() => printPage!(slipHtml(slip.bytes))}
          />
        )}
      </View>
      {isWritten && <PaperSlip bytes={slip.bytes} columns={dotsToCols(paperDotsFor(slip.printer.id))} />}
    </View>
  );
}

/**
 * The sheet's body has no padding, so the tray brings its own and its background reaches the
 * edges. The caption stretches over the full width while the paper below it stays centred.
 */
const styles = StyleSheet.create({
  tray: { gap: 28, paddingHorizontal: 24, paddingVertical: 20 },
  slip: { gap: 10, alignItems: 'center' },
  caption: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});
