import { formatNumber } from '@meradin/domain/money/formatIDR';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import type { Translate } from '../../i18n/translate';
import { clockAt } from '../../kit/format/clock';
import { timeSpan } from '../../kit/format/timeSpan';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { SoldLine } from '../states/groupOrderLines';
import {
  displayLineName,
  lineQtyLabel,
  lineSerialsText,
  packageTimeText,
  txLineAmount,
} from '../states/txLine';
import { isUnassigned } from '../states/txPeople';

export function SoldLineRow({
  line,
  first,
  onStaff,
}: {
  line: SoldLine;
  first: boolean;
  /** Somebody else did it. */
  onStaff?: ((line: SoldLine) => void) | undefined;
}) {
  const t = useT();
  const lang = useCurrentLang();
  const theme = useThemeOnly();
  const gone = line.cancelled && { color: theme.textMuted, textDecorationLine: 'line-through' as const };
  const free = (line.promotions ?? []).reduce((sum, { free_units = 0 }) => sum + free_units, 0);
  // Stands in the amount of its line, as on the receipt; those of the whole bill stand below.
  const { line_discount_gross_minor: discount = 0 } = line;
  const details = [
    ...(line.parts ?? []).map((part) => [displayLineName(part, lang), ...part.modifiers].join(', ')),
    line.modifiers.length > 0 && `+ ${line.modifiers.join(', ')}`,
    discount > 0 && t('txdetail.line.discountTpl', { amount: formatNumber(-discount) }),
    lineSerialsText(line.serials, t),
    timeText(line, langToLocale(lang), t),
    line.cancelled && whyGone(line, t),
  ].filter((detail) => typeof detail === 'string');
  return (
    <View style={[styles.row, !first && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
      <SubText style={styles.quantity}>{lineQtyLabel(line)}</SubText>
      <View style={styles.texts}>
        <Text numberOfLines={2} style={[styles.name, gone]}>
          {displayLineName(line, lang)}
        </Text>
        {details.map((detail) => (
          <MutedText key={detail} style={styles.detail}>
            {detail}
          </MutedText>
        ))}
        {(line.staff || line.staff_slot === 'service') && !line.cancelled && (
          <LineStaff line={line} onPress={onStaff && (() => onStaff(line))} />
        )}
        {free > 0 && !line.cancelled && (
          <Text style={[styles.detail, { color: theme.tonesGreen.fg }]}>
            {t('txdetail.line.freeTpl', { n: free })}
          </Text>
        )}
        {line.note && (
          <Text style={[styles.detail, { color: line.allergy ? theme.tonesRose.fg : theme.textMuted }]}>
            {line.note}
          </Text>
        )}
      </View>
      <Text style={[styles.amount, gone]}>{formatNumber(txLineAmount(line) - discount)}</Text>
    </View>
  );
}

/** Who did it; a tap names somebody else. */
function LineStaff({ line, onPress }: { line: SoldLine; onPress?: (() => void) | undefined }) {
  const t = useT();
  const theme = useThemeOnly();
  const names = (line.staff ?? []).map(({ name }) => name).join(' + ');
  const color = isUnassigned(line) ? theme.tonesGold.fg : theme.textSub;
  const text = (
    <Text style={[styles.detail, styles.staff, { color }]}>{names || t('txStaff.unassigned')}</Text>
  );
  if (!onPress) return text;
  return (
    <Press
      label={`${t('txStaff.change')}: ${names || t('txStaff.unassigned')}`}
      reach={{ top: 12, bottom: 12 }}
      onPress={onPress}
      style={styles.change}
    >
      {text}
      <I.Pencil size={13} color={color} />
    </Press>
  );
}

/** From when to when somebody played, and how much of it they pay for. */
function timeText(line: SoldLine, locale: string, t: Translate): string | null {
  const ofPackage = packageTimeText(line, t, locale);
  if (ofPackage) return ofPackage;
  const { played_from, played_to, rental_minutes, billed_minutes: minutes = rental_minutes } = line;
  const billed = minutes && timeSpan(minutes, t);
  const times = played_from && played_to && `${clockAt(played_from, locale)}–${clockAt(played_to, locale)}`;
  return [times, billed].filter(Boolean).join(' · ') || null;
}

function whyGone({ cancel_reason, rental_stop_reverted, replaced }: SoldLine, t: Translate): string {
  if (rental_stop_reverted) return t('txdetail.line.recounted');
  // Nobody has cancelled it: something else stands in its place.
  if (replaced === 'reweigh') return t('txdetail.line.reweighed');
  if (replaced === 'estimate') return t('txdetail.line.estimated');
  if (replaced === 'resize') return t('txdetail.line.resized');
  return cancel_reason
    ? t('txdetail.line.cancelledTpl', { reason: cancel_reason })
    : t('txdetail.line.cancelled');
}

const styles = StyleSheet.create({
  row: { minHeight: 44, flexDirection: 'row', gap: 8, paddingVertical: 11 },
  quantity: { minWidth: 32, fontSize: 15, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums'] },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  detail: { fontSize: 13, lineHeight: 17, fontWeight: '500' },
  staff: { fontWeight: '600' },
  change: { flexDirection: 'row', alignItems: 'center', gap: 6, alignSelf: 'flex-start' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
