/*
 * Picks the one note that fits an order line, by a fixed precedence: the session that pays for it,
 * then a class label, then a course participant, then the contents of a package being sold. A line
 * with none of these is handed to MemberLineNote.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import { StyleSheet } from 'react-native';
import { getCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { monthName } from '../../kit/format/monthName';
import { SubText } from '../../kit/text/Text';
import { MemberLineNote } from '../../membership/sale/MemberLineNote';
import type { CartLine } from '../../order/cartLine';

/** What a line has to do with other days: a session paid before, or a time that begins now. */
export function SoldAheadNote({ line }: { line: CartLine }) {
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = getCatalog();
  const { paketUse, kelas, kursus } = line;
  // A line paid with a session is never described as a package sale, even if its item has package
  // contents.
  const sold = !paketUse && line.itemId ? knownItemsById.get(line.itemId)?.paket : undefined;
  const nameOf = (id: string) => pickName(knownItemsById.get(id) ?? {}, locale);
  const holds = sold && [
    ...sold.contents.map(({ item_id, sessions }) => `${sessions}x ${nameOf(item_id)}`),
    ...(sold.valid_months ? [t('paketSesi.forMonths', { n: sold.valid_months })] : []),
  ];
  // Stays without a list when there is no participant, and the push below is then skipped.
  const paidMonth = kursus?.participant && [kursus.participant.name];
  if (kursus?.line === 'spp' && kursus.billingMonth) paidMonth?.push(monthName(kursus.billingMonth, locale));
  const text = paketUse?.shown
    ? t('paketSesi.line', paketUse.shown)
    : (kelas?.label ?? (paidMonth || holds)?.join(', '));
  // An empty text counts as none, for instance from a package without contents or months.
  if (!text) return <MemberLineNote line={line} />;
  return (
    <SubText numberOfLines={2} style={styles.note}>
      {text}
    </SubText>
  );
}

const styles = StyleSheet.create({ note: { fontSize: 12.5, lineHeight: 16, fontWeight: '500' } });
