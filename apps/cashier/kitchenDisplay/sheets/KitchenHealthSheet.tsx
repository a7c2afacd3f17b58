/*
 * Gives the state of the connection, the clock and the printer as a short list of facts. The
 * values come in as props, except for the last printed ticket, which is read from the print status
 * here. A fact that is bad changes colour in both its icon and its words.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I, type IconComponent } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import type { SyncTone } from '../board/boardModel';
import { useLastPrintedLine } from '../printing/useLastPrintedLine';
import type { Printing } from '../printing/usePrinting';

/** Whether orders and tickets arrive here. */
export function KitchenHealthSheet(props: {
  /**
   * Becomes part of a translation key, so each tone needs its own text. Before the first answer
   * the words are "never" whatever the tone, while the icon still follows it.
   */
  sync: SyncTone;
  /** Since the last answer; null before the first. */
  seconds: number | null;
  /**
   * Zero hides the clock row. The sign is dropped for display: 3 and -3 both read as 3.
   */
  minutesOff: number;
  printing: Printing;
  /** Where the kitchen prints its tickets itself. */
  onPrint: (() => void) | undefined;
  onClose: () => void;
}) {
  const t = useT();
  // Read on every render, even when another text is shown, since hooks must not be called
  // conditionally.
  const lastPrinted = useLastPrintedLine();
  const { sync, seconds, printing } = props;
  // Seconds are rounded and kept from going below zero: 12.6 shows 13, and -2, possible when
  // clocks disagree, shows 0. For the printer a problem goes before the last ticket, and that
  // shows only while printing is on.
  return (
    <ModalSheet title={t('kitchenMode.health.open')} width={440} onClose={props.onClose}>
      <View style={styles.facts}>
        <Fact icon={sync === 'down' ? I.WifiOff : I.Wifi} isBad={sync === 'down'}>
          {seconds === null
            ? t('kitchenMode.health.never')
            : t(`kitchenMode.health.${sync}`, { s: Math.max(0, Math.round(seconds)) })}
        </Fact>
        {props.minutesOff !== 0 && (
          <Fact icon={I.Clock}>{t('kitchenMode.health.skew', { m: Math.abs(props.minutesOff) })}</Fact>
        )}
        <Fact icon={I.Print} isBad={printing.problem !== null}>
          {printing.problem
            ? t(`kitchenMode.print.problem.${printing.problem}`)
            : printing.isOn
              ? lastPrinted
              : t('kitchenMode.health.roleDisplay')}
        </Fact>
        {props.onPrint && (
          <GhostButton icon={I.Print} onPress={props.onPrint}>
            {t('kitchenMode.print.menu')}
          </GhostButton>
        )}
      </View>
    </ModalSheet>
  );
}

/**
 * Takes a single string, so callers choose the whole sentence first.
 */
function Fact(props: { icon: IconComponent; isBad?: boolean; children: string }) {
  const tokens = useKitchenTokens();
  // The icon takes this colour either way; the words take it only when bad and otherwise keep the
  // default of KText.
  const color = props.isBad ? tokens.lateWord : tokens.ink2;
  return (
    <View style={styles.fact}>
      <props.icon size={22} color={color} />
      <KText style={[styles.words, props.isBad && { color }]}>{props.children}</KText>
    </View>
  );
}

const styles = StyleSheet.create({
  facts: { gap: 14, paddingBottom: 8 },
  fact: { flexDirection: 'row', gap: 12 },
  words: { flex: 1, fontSize: 16, lineHeight: 23 },
});
