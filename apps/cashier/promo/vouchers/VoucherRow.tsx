import type { VoucherBatch } from '@meradin/wire/customers/voucherBatches';
import { useCallback, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { fetchVoucherBatches } from '../../api/customers/voucherBatches';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NotHere } from '../manage/NotHere';
import { NewVouchersSheet } from './NewVouchersSheet';
import { VouchersSheet } from './VouchersSheet';

/** Vouchers that the business gives away, by how they were made. */
export function VoucherRow() {
  const t = useT();
  const theme = useThemeOnly();
  const [batches, setBatches] = useState<readonly VoucherBatch[]>([]);
  const [isKnown, setKnown] = useState(true);
  const [openId, setOpen] = useState<string | null>(null);
  const read = useCallback(() => {
    fetchVoucherBatches().then(
      (all) => {
        setBatches(all);
        setKnown(true);
      },
      () => setKnown(false),
    );
  }, []);
  useEffect(read, [read]);
  const tile = [styles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }];
  const open = batches.find(({ id }) => id === openId);
  const close = () => setOpen(null);
  return (
    <View style={styles.part}>
      <Text style={[styles.label, { color: theme.textSub }]}>{t('vouchers.title')}</Text>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
        {batches.map(({ id, value_minor, vouchers }) => (
          <Press key={id} testID="voucher-batch" onPress={() => setOpen(id)} style={tile}>
            <Text style={styles.value}>{fmtIDR(value_minor)}</Text>
            <Text numberOfLines={1} style={[styles.used, { color: theme.textSub }]}>
              {t('vouchers.usedTpl', {
                used: vouchers.filter(({ status }) => status === 'used').length,
                n: vouchers.length,
              })}
            </Text>
          </Press>
        ))}
        <Press label={t('vouchers.new')} testID="voucher-new" onPress={() => setOpen('new')} style={tile}>
          <I.Plus size={18} color={theme.textSub} />
          {batches.length === 0 && <Text style={styles.name}>{t('vouchers.new')}</Text>}
        </Press>
        {!isKnown && batches.length === 0 && <NotHere />}
      </ScrollView>
      {openId === 'new' && (
        <NewVouchersSheet
          onClose={close}
          onMade={(batch) => {
            setBatches((known) => [batch, ...known.filter(({ id }) => id !== batch.id)]);
            setOpen(batch.id);
          }}
        />
      )}
      {open && <VouchersSheet batch={open} onChange={read} onClose={close} />}
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: 8, paddingBottom: 16 },
  label: { paddingHorizontal: 16, fontSize: 14, lineHeight: 18, fontWeight: '600' },
  tiles: { gap: 8, paddingHorizontal: 16 },
  tile: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 14,
  },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  value: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  used: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
