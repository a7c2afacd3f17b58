import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { catalogLists } from '../../catalog/catalogStore';
import { useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useStore } from '../../platform/createStore';
import { useCan } from '../../session/permissions/useCan';
import { dropEntry } from '../stockDraft';
import type { StockRow, StockSize } from '../stockRows';
import { DualStartDialog } from './DualStartDialog';
import { dismissDiscovery, loadDismissedDiscovery } from './dualDiscovery';

/** Offers to count the pieces of what is only weighed, until somebody says that it isn't worth it. */
export function DualDiscoveryLine({ row, size, name }: { row: StockRow; size: StockSize; name: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const { itemId } = row;
  const outletId = useTillPairing()?.outletId;
  const canEdit = useCan('menu.item.edit');
  const isWeighed = useStore(
    catalogLists,
    (lists) => lists?.items.find(({ id }) => id === itemId)?.kind === 'weight',
  );
  const [dismissed, setDismissed] = useState<ReadonlySet<string>>();
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    void loadDismissedDiscovery().then(setDismissed);
  }, []);
  if (!outletId || !canEdit || !isWeighed || size.dual || !dismissed || dismissed.has(itemId)) return null;
  const { variantId, quantity } = size;
  const dismiss = () => {
    setDismissed(new Set([...dismissed, itemId]));
    void dismissDiscovery(itemId);
  };
  return (
    <View style={[styles.line, { backgroundColor: theme.chip }]}>
      <Press label={t('countBoth.ask')} onPress={() => setOpen(true)} style={styles.ask}>
        <Text style={styles.text}>{t('countBoth.ask')}</Text>
        <Text style={[styles.open, { color: theme.activeAccent }]}>{t('countBoth.open')}</Text>
      </Press>
      <IconButton icon={I.X} size={18} label={t('countBoth.dismiss')} onPress={dismiss} />
      {isOpen && (
        <DualStartDialog
          target={{ itemId, name, variantId, outletId, quantity, unit: row.unit ?? '' }}
          onClose={() => setOpen(false)}
          onStarted={() => {
            // What was typed for it so far knows nothing of pieces.
            dropEntry(variantId);
            setOpen(false);
          }}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', paddingLeft: 14, borderRadius: 14 },
  ask: { flex: 1, minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, fontSize: 13, lineHeight: 17, fontWeight: '600' },
  open: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
});
