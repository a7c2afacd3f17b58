/*
 * Writes order lines as one running text, separated by dots, with the allergy word and the note in
 * brackets behind each dish. The nested texts let a dish with an allergy stand out in bold and
 * colour within the same paragraph.
 */
import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { StyleSheet } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { dishText } from '../board/riwayatOrders';

/** Dishes in a row, each with what was asked for: by that alone two plates of soto are told apart. */
export function DishesText({ lines }: { lines: readonly KitchenTicketRow[] }) {
  const t = useT();
  const { ink2, allergy } = useKitchenTokens();
  return (
    <KText style={[styles.text, { color: ink2 }]}>
      {lines.map((line, at) => {
        // A note of blanks trims to nothing and is filtered out, so no empty brackets appear.
        // Allergy and note "no nuts" give "(allergy word: no nuts)".
        const asked = [line.allergy && t('kitchenMode.card.allergy'), line.note?.trim()].filter(Boolean);
        return (
          <KText key={line.item_id} style={line.allergy && [styles.allergy, { color: allergy.text }]}>
            {at > 0 && ' · '}
            {dishText(line)}
            {asked.length > 0 && ` (${asked.join(': ')})`}
          </KText>
        );
      })}
    </KText>
  );
}

const styles = StyleSheet.create({
  text: { fontSize: 15, lineHeight: 21 },
  allergy: { fontWeight: '700' },
});
