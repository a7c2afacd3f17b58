/*
 * Offers two radio groups, one for when guests pay and one for the service charge. What is chosen
 * is read from the outlet in the props and nothing is kept here, so a tap goes out through its
 * callback and shows only once the parent passes an outlet that carries the new value. The
 * suggestion merely adds a line of text to its mode.
 */
import { percentBp, percentOf } from '@meradin/domain/bill/outletCharges';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { percentOfBp } from '../../../kit/format/percent';
import { I } from '../../../kit/icons/I';
import { Press } from '../../../kit/Press';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import type { SetupAnswers } from '../answers';

type PayMode = NonNullable<SetupAnswers['payMode']>;

/**
 * Each row holds the mode as the outlet stores it, then the text keys of its name and of its
 * description. `as const` keeps the literals, which is what lets a mode be handed to onPayMode as
 * a PayMode.
 */
const MODES = [
  ['pay_first', 'ordering.payFirst', 'ordering.payFirstDesc'],
  ['order_first', 'ordering.orderFirst', 'ordering.orderFirstDesc'],
] as const;
const USUAL_SERVICE = ['0.00', '5.00', '10.00'];

/** When guests pay, and whether the service of the house is charged. */
export function PayPart(props: {
  outlet: Outlet;
  /** What is usual for its type; nothing is chosen by it. */
  suggested: PayMode | undefined;
  onPayMode: (payMode: PayMode) => void;
  /**
   * Gets one of the rates below as text, or the outlet's own rate just as it was stored.
   */
  onService: (percent: string) => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { outlet, suggested } = props;
  const service = outlet.default_service_charge_pct ?? '';
  // Rates are compared by what percentOf makes of them, not as text. The selected chip below is
  // found the same way; if the two differed, a rate could get a second chip or none would be
  // marked.
  const isUsual = USUAL_SERVICE.some((rate) => percentOf(rate) === percentOf(service));
  // A rate outside the usual ones gets a chip at the end, so that the current choice stays
  // visible: with '7.50' the row is 0, 5, 10 and 7.5 percent.
  const rates = isUsual ? USUAL_SERVICE : [...USUAL_SERVICE, service];
  return (
    <View style={styles.part}>
      <View role="radiogroup" style={styles.modes}>
        {MODES.map(([mode, label, desc]) => {
          const isChosen = outlet.pay_mode === mode;
          return (
            <Press
              key={mode}
              role="radio"
              checked={isChosen}
              label={t(label)}
              onPress={() => props.onPayMode(mode)}
              style={[
                styles.mode,
                { borderColor: theme.chipBorder },
                isChosen && { borderColor: theme.text, backgroundColor: theme.chip },
              ]}
            >
              <View style={styles.texts}>
                <Text style={styles.name}>{t(label)}</Text>
                <SubText style={styles.desc}>{t(desc)}</SubText>
                {mode === suggested && (
                  <Text style={[styles.desc, { color: theme.brandText }]}>{t('setup.pay.usual')}</Text>
                )}
              </View>
              {isChosen && <I.Check size={18} color={theme.text} />}
            </Press>
          );
        })}
      </View>
      <Text style={styles.name}>{t('setup.service')}</Text>
      <View role="radiogroup" aria-label={t('setup.service')} style={styles.rates}>
        {rates.map((rate) => (
          <SelectChip
            key={rate}
            label={percentOf(rate) ? percentOfBp(percentBp(rate)) : t('setup.serviceNone')}
            selected={percentOf(rate) === percentOf(service)}
            onPress={() => props.onService(rate)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * Two modes stand side by side from a width of 488 (240 + 8 + 240) and wrap below that. The border
 * is 2 wide whether chosen or not, so a tap moves nothing.
 */
const styles = StyleSheet.create({
  part: { gap: 12 },
  modes: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  mode: {
    flexGrow: 1,
    flexBasis: 240,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 14,
    borderRadius: 14,
    borderWidth: 2,
  },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  desc: { fontSize: 13, lineHeight: 18 },
  rates: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
