/*
 * Shows the amount due with its instruction and the method chips, and below them a checkbox row
 * for the cashier's confirmation. No state is kept here: a press reports the opposite of `ticked`
 * through `onTick`, and the row changes once the parent passes the new value back. `disabled`
 * comes in with `MethodChoice` and locks both the chips and the tick.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { DueCard } from './DueCard';
import { MethodChips, type MethodChoice } from './MethodChips';
import type { TickKind } from './manualTick';

/** A payment that the till can't see: what the guest pays, and the cashier's word that it arrived. */
export function HandConfirmPanel(
  props: {
    due: number;
    /** What to do with the amount. */
    ask: string;
    tick: TickKind;
    ticked: boolean;
    onTick: (ticked: boolean) => void;
    width: number;
  } & MethodChoice,
) {
  return (
    <View style={styles.panel}>
      <DueCard ask={props.ask} due={props.due} panelWidth={props.width}>
        <MethodChips {...props} />
      </DueCard>
      <Tick {...props} />
    </View>
  );
}

/**
 * The whole row is the press target; the box inside is a plain view that mirrors `ticked`.
 */
function Tick(props: {
  tick: TickKind;
  ticked: boolean;
  onTick: (ticked: boolean) => void;
  disabled: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { tick, ticked } = props;
  // Gold while the confirmation is outstanding, green once it is given. The box is filled with the
  // border tone when ticked and looks empty otherwise.
  const tone = ticked ? theme.tonesGreen : theme.tonesGold;
  // A new kind of tick needs two texts, one ending in `Title` and one in `Hint`. The title is also
  // the accessible name.
  const title = t(`pay.tick.${tick}Title`);
  return (
    <Press
      role="checkbox"
      label={title}
      checked={ticked}
      disabled={props.disabled}
      onPress={() => props.onTick(!ticked)}
      style={[styles.tick, { backgroundColor: tone.bg }]}
    >
      <View
        style={[
          styles.box,
          { borderColor: tone.border, backgroundColor: ticked ? tone.border : theme.modalSurface },
        ]}
      >
        {ticked && <I.Check size={20} strokeWidth={3} color={theme.onTone} />}
      </View>
      <View style={styles.words}>
        <Text style={[styles.title, { color: tone.fg }]}>{title}</Text>
        <Text style={[styles.hint, { color: tone.fg }]}>{t(`pay.tick.${tick}Hint`)}</Text>
      </View>
    </Press>
  );
}

/**
 * The row has a minimum height, not a fixed one, so a hint that wraps makes it taller.
 */
const styles = StyleSheet.create({
  panel: { flexGrow: 1, gap: 12 },
  tick: {
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    paddingHorizontal: 20,
    paddingVertical: 12,
    borderRadius: 18,
  },
  box: {
    width: 32,
    height: 32,
    borderRadius: 10,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1 },
  title: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  hint: { fontSize: 14, lineHeight: 18, fontWeight: '500' },
});
