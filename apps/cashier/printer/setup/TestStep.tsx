/*
 * Shows on screen what the printer should be putting on paper. While the job runs, a busy line
 * stands beside the preview; once it is printed, that gives way to the question and to chips for
 * other paper widths. The answer itself is given in the footer, and a failed job moves the wizard
 * to another step, so neither is handled here.
 */
import { useMemo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { withPreviewNoRaster } from '../escpos';
import { PaperSlip, slipWidth } from '../PaperSlip';
import { dotsToCols, otherPaperWidths, type PaperDots } from '../paperWidth';
import type { PrinterDevice } from '../printerDevice';
import { buildSetupTestBytes } from '../setupTestSlip';
import { Busy } from './parts';

/** The slip as it should be, beside the question whether it is. */
export function TestStep(props: {
  device: PrinterDevice;
  /**
   * The width stored for this device. It shapes both the bytes and the columns of the preview, so
   * the two must come from the same value.
   */
  dots: PaperDots;
  /**
   * Means that the job is done, not that the slip looks right; that is what the person is asked.
   */
  isPrinted: boolean;
  /** Prints it again for other paper. */
  onOtherPaper: (dots: PaperDots) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const isPhone = useIsPhone();
  const { device, dots, isPrinted } = props;
  const { name } = device;
  const columns = dotsToCols(dots);
  // Uses the same builder as the real test job, so preview and paper have the same source. The
  // memo spares a rebuild when only `isPrinted` changes; another device or width makes a new slip.
  const slip = useMemo(() => withPreviewNoRaster(() => buildSetupTestBytes(device, dots)), [device, dots]);
  return (
    <View style={[styles.step, !isPhone && styles.wide]}>
      <ScrollView
        aria-hidden
        style={[
          styles.tray,
          isPhone ? styles.trayPhone : { maxHeight: 380, width: slipWidth(columns) + 40 },
          { backgroundColor: theme.frameBg },
        ]}
        contentContainerStyle={styles.hanging}
      >
        <PaperSlip bytes={slip} columns={columns} />
      </ScrollView>
      <View style={styles.words}>
        {isPrinted ? (
          <>
            <Text role="heading" style={styles.ask}>
              {t('printerSetup.test.ask')}
            </Text>
            <SubText style={styles.about}>{t('printerSetup.test.askSubTpl', { name })}</SubText>
            <MutedText style={styles.paperHint}>{t('printerSetup.test.paperHint')}</MutedText>
            <View style={styles.papers}>
              {otherPaperWidths(dots).map((other) => (
                <SelectChip
                  key={other}
                  label={t(PAPER_KEYS[other])}
                  selected={false}
                  onPress={() => props.onOtherPaper(other)}
                />
              ))}
            </View>
          </>
        ) : (
          <Busy>{t('printerSetup.test.sendingTpl', { name })}</Busy>
        )}
      </View>
    </View>
  );
}

/**
 * Typed as a full `Record`, so a new member of `PaperDots` won't compile until it has a label.
 * With `dots` at 576, a chip for 384 would read the `paper58` text.
 */
const PAPER_KEYS: Record<PaperDots, string> = {
  384: 'printerSetup.test.paper58',
  576: 'printerSetup.test.paper80',
  512: 'printerSetup.test.paper80_42',
};

/**
 * A phone stacks the tray above the words and limits it to 220 high; elsewhere `wide` puts them
 * side by side.
 */
const styles = StyleSheet.create({
  step: { gap: 16, paddingTop: 4 },
  wide: { flexDirection: 'row', gap: 24 },
  tray: { flexGrow: 0, borderRadius: 18 },
  trayPhone: { maxHeight: 220 },
  hanging: { alignItems: 'center', paddingBottom: 24 },
  words: { flex: 1, gap: 8 },
  ask: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  about: { fontSize: 15, lineHeight: 22 },
  paperHint: { fontSize: 13, lineHeight: 18, marginTop: 8 },
  papers: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
