/*
 * Shows up to five of a customer's packages whose status is neither active nor expired, with a
 * line on how each one ended, and draws nothing while there are none. The rows come from a read of
 * the customer's whole record; the `lots` passed in serve only to tell when that read has to be
 * repeated. A tap hands the lot to `onOpen`.
 */
import type { PaketLot } from '@meradin/wire/packs/packages';
import { StyleSheet, View } from 'react-native';
import { soldName } from '../../catalog/soldName';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayTime } from '../../kit/format/days';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ledgerText } from '../../packs/lotRules';
import { useCustomerPackages } from './useCustomerPackages';

const SHOWN = 5;
const ENDS: readonly string[] = ['transfer_out', 'refund', 'cancel'];

/** Packages that were passed on, given back or taken back: whoever asks for them learns what became of them. */
export function EndedPackages(props: {
  customerId: string;
  /** What the till knows of their packages: when that changes, others may have ended. */
  lots: readonly PaketLot[];
  onOpen: (lot: PaketLot) => void;
}) {
  const { customerId, lots } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // The joined `seq` values are the version of the read. Lots with seq 4 and 7 give "4,7"; once
  // one of them leaves the list or gets a new seq the string differs, and the record is fetched
  // again.
  const known = useCustomerPackages(customerId, lots.map(({ seq }) => seq).join());
  const { knownItemsById } = useCatalog();
  // The name is replaced in a copy of the lot, so what `onOpen` receives carries the same name as
  // the row.
  const ended = (known?.lots ?? [])
    .filter(({ status }) => status !== 'active' && status !== 'expired')
    .map((lot) => ({
      ...lot,
      package_name: soldName(lot.package_name, knownItemsById.get(lot.package_item_id), locale),
    }));
  if (!known || ended.length === 0) return null;
  return (
    <View>
      <SubText style={styles.label}>{t('paketSesi.ended')}</SubText>
      {ended.slice(0, SHOWN).map((lot) => {
        // The first entry of this lot with a kind from `ENDS` gives the text and the day. A lot
        // without such an entry falls back to the wording of its status.
        const end = known.ledger.find(({ lot_id, kind }) => lot_id === lot.lot_id && ENDS.includes(kind));
        return (
          <Press
            key={lot.lot_id}
            onPress={() => props.onOpen(lot)}
            style={[styles.row, { borderColor: theme.rowRule }]}
          >
            <Text numberOfLines={1} style={styles.name}>
              {lot.package_name}
            </Text>
            <SubText numberOfLines={1} style={styles.about}>
              {end
                ? `${ledgerText(end, t)}, ${dayTime(end.at, locale)}`
                : t(`paketSesi.status.${lot.status}`)}
            </SubText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  label: { paddingTop: 12, paddingBottom: 4, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  row: { minHeight: 56, justifyContent: 'center', borderTopWidth: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});
