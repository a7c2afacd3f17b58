/*
 * Shows the amount and the QR code of a charge, sized so that all fits the sheet, with the other
 * ways to pay below. Three pieces, `ask`, `code` and `next`, are built once and then laid out in a
 * column or, sideways, with the code on the left. What they show follows from `charge` and
 * `error`: a spinner while there is neither, a button to start again after an error, and otherwise
 * the row that watches for the money.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ReceiptQr } from '../../kit/media/ReceiptQr';
import { Spinner } from '../../kit/motion/Spinner';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../FittedAmount';
import { MethodChips, type MethodChoice } from '../MethodChips';
import type { SheetSize } from '../useSheetSize';
import type { QrisCode } from './useQrisCharge';

/** Of the tablet's sheet, so that nothing has to be scrolled. */
const BESIDE_CODE = 430;
/**
 * Less than upright, as the texts and chips stand next to the code and take no height from it.
 */
const BESIDE_SIDEWAYS_CODE = 190;
const TRIAL_LINE = 30;

/** The code that the guest scans, which the till watches until the money is there. */
export function QrisPanel(props: { qris: QrisCode; due: number; size: SheetSize } & MethodChoice) {
  const { qris, due, size } = props;
  const t = useT();
  const theme = useThemeOnly();
  const { charge, error } = qris;
  const { isSideways } = size;
  // Upright, a sheet of 900 leaves 470, or 440 with the trial line; sideways that line costs no
  // height.
  const height = isSideways
    ? size.height - BESIDE_SIDEWAYS_CODE
    : size.height - BESIDE_CODE - (charge?.is_trial ? TRIAL_LINE : 0);
  // The code is square, so the scarcer of height and width decides. Upright, 64 is the panel's
  // padding of 20 on both sides and the 24 by which the frame is wider than the code.
  const side = Math.min(size.isPhone && !isSideways ? 260 : height, height, size.panelWidth - 64);
  // The amount is the charge's own once there is one, since that is what the code asks for; until
  // then it is what is due.
  const ask = (
    <>
      {charge?.is_trial && <Text style={[styles.ask, { color: theme.tonesRose.fg }]}>{t('qris.trial')}</Text>}
      <SubText style={styles.ask}>{t('qris.scan')}</SubText>
      <FittedAmount
        amount={charge?.amount ?? due}
        size={36}
        lineHeight={44}
        room={size.panelWidth - 64 - (isSideways ? side + 24 : 0)}
        symbolColor={theme.textMuted}
      />
    </>
  );
  // The frame keeps its size without a code, so nothing jumps when it comes. After an error it
  // stays empty.
  const code = (
    <View style={[styles.code, { width: side + 24, height: side + 24 }]}>
      {charge?.qr_string ? (
        <ReceiptQr url={charge.qr_string} size={side} label={t('qris.codeA11y')} />
      ) : (
        !error && <Spinner size="large" />
      )}
    </View>
  );
  // An error goes first: even with a charge at hand, starting again is offered instead of
  // watching. The chips stay in either case.
  const next = (
    <>
      {error ? (
        <GhostButton icon={I.Refresh} onPress={qris.start}>
          {t('qris.again')}
        </GhostButton>
      ) : (
        charge && <Watch qris={qris} />
      )}
      <MethodChips {...props} />
    </>
  );
  const panel = [styles.panel, { backgroundColor: theme.chip }];
  if (isSideways) {
    return (
      <View style={[panel, styles.sideways]}>
        {code}
        <View style={styles.beside}>
          {ask}
          {next}
        </View>
      </View>
    );
  }
  return (
    <View style={panel}>
      {ask}
      {code}
      {next}
    </View>
  );
}

/**
 * Ending outranks a failed check in the text. The button is off during both ending and checking,
 * so that a press can't start a second check.
 */
function Watch({ qris: { check, checkNow, isEnding } }: { qris: QrisCode }) {
  const t = useT();
  return (
    <View style={styles.watch}>
      <Spinner />
      <SubText aria-live="polite" style={styles.state}>
        {t(isEnding ? 'qris.ending' : check === 'failed' ? 'qris.noAnswer' : 'qris.waiting')}
      </SubText>
      <GhostButton onPress={checkNow} disabled={isEnding || check === 'checking'}>
        {t('qris.check')}
      </GhostButton>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 20,
    borderRadius: 22,
  },
  sideways: { flexDirection: 'row', gap: 16, padding: 12 },
  beside: { flex: 1, alignItems: 'center', gap: 8 },
  ask: { fontSize: 16, lineHeight: 22, fontWeight: '600' },
  code: {
    alignItems: 'center',
    justifyContent: 'center',
    marginVertical: 4,
    borderRadius: 18,
    backgroundColor: '#fff',
  },
  watch: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  state: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
});
