import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import type { PackItem } from './packParts';
import { ownItem } from './starterPick';

const LONGEST_NAME = 200;

/** What no list has: a name, then its price. */
export function OwnItemRow({ onAdd }: { onAdd: (item: PackItem) => void }) {
  const t = useT();
  const [name, setName] = useState('');
  const [asksPrice, setAsksPrice] = useState(false);
  const isNamed = name.trim() !== '';
  const askPrice = () => setAsksPrice(isNamed);
  return (
    <View style={styles.row}>
      <View style={styles.name}>
        <TextField
          placeholder={t('starterMenu.ownName')}
          accessibilityLabel={t('starterMenu.ownName')}
          value={name}
          onChangeText={setName}
          maxLength={LONGEST_NAME}
          onSubmitEditing={askPrice}
        />
      </View>
      <GhostButton icon={I.Plus} disabled={!isNamed} onPress={askPrice}>
        {t('starterMenu.ownPrice')}
      </GhostButton>
      <PadEntrySheet
        open={asksPrice}
        title={name.trim()}
        liveLine={(text) => (padMoney(text) ? fmtIDR(padMoney(text)) : null)}
        primaryLabel={t('starterMenu.ownAdd')}
        onClose={() => setAsksPrice(false)}
        onSubmit={(text) => {
          onAdd(ownItem(name, padMoney(text)));
          setName('');
          setAsksPrice(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  name: { flex: 1, minWidth: 0 },
});
