import type { VoucherBatch } from '@meradin/wire/customers/voucherBatches';
import { useCallback, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { fetchVoucherBatches } from '../../api/customers/voucherBatches';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { NotHere } from '../manage/NotHere';
import { TileRow, tileStyles } from '../manage/TileRow';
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
  const tile = [tileStyles.tile, { backgroundColor: theme.surface, borderColor: theme.surfaceBorder }];
  const open = batches.find(({ id }) => id === openId);
  const close = () => setOpen(null);
  return (
    <>
      <TileRow
        titleKey="vouchers.title"
        addKey="vouchers.new"
        addTestID="voucher-new"
        isEmpty={batches.length === 0}
        onAdd={() => setOpen('new')}
      >
        {batches.map(({ id, value_minor, vouchers }) => (
          <Press
            key={id}
            testID="voucher-batch"
            onPress={() => {
              setOpen(id);
              // One that was used since would be sent to the next customer.
              read();
            }}
            style={tile}
          >
            <Text style={tileStyles.value}>{fmtIDR(value_minor)}</Text>
            <SubText numberOfLines={1} style={styles.used}>
              {vouchers.every(({ status }) => status === 'void')
                ? t('vouchers.state.void')
                : t('vouchers.usedTpl', {
                    used: vouchers.filter(({ status }) => status === 'used').length,
                    n: vouchers.length,
                  })}
            </SubText>
          </Press>
        ))}
        {!isKnown && batches.length === 0 && <NotHere />}
      </TileRow>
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
    </>
  );
}

const styles = StyleSheet.create({
  used: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
