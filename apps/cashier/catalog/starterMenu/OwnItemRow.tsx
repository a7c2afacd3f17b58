import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padMoney } from '../../kit/pad/padValue';
import { Segmented } from '../../kit/settings/Segmented';
import { ownItem } from './starterPick';
import type { StarterMenu } from './useStarterMenu';

const LONGEST_NAME = 200;
/** A tyre is no work, and nobody earns by it as by work. */
const CLASSES = ['service', 'goods'] as const;

/** What no list has: a name, then its price. */
export function OwnItemRow({ menu }: { menu: StarterMenu }) {
  const t = useT();
  const { own, setOwn, setPick } = menu;
  const { name } = own;
  const [cls, setClass] = useState<(typeof CLASSES)[number]>('service');
  const isService = menu.outlet.vertical === 'service';
  const isNamed = name.trim() !== '';
  const askPrice = () => isNamed && setOwn({ name, price: 'asked' });
  return (
    <View style={styles.row}>
      {isService && (
        <View style={styles.classes}>
          <Segmented
            full
            options={CLASSES.map((id) => ({ id, label: t(`service.${id}`) }))}
            value={cls}
            onChange={setClass}
          />
        </View>
      )}
      <View style={styles.name}>
        <TextField
          placeholder={t('starterMenu.ownName')}
          accessibilityLabel={t('starterMenu.ownName')}
          value={name}
          onChangeText={(text) => setOwn({ name: text })}
          maxLength={LONGEST_NAME}
          onSubmitEditing={askPrice}
        />
      </View>
      <GhostButton icon={I.Plus} disabled={!isNamed} onPress={askPrice}>
        {t('starterMenu.ownPrice')}
      </GhostButton>
      <PadEntrySheet
        open={own.price === 'asked'}
        title={name.trim()}
        liveLine={(text) => (padMoney(text) ? fmtIDR(padMoney(text)) : null)}
        primaryLabel={t('starterMenu.ownAdd')}
        onClose={() => setOwn({ name, price: 'put off' })}
        onSubmit={(text) => {
          const item = ownItem(name, padMoney(text), isService ? cls : undefined);
          setPick((now) => new Map(now).set(item, item.price));
          setOwn({ name: '' });
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 8 },
  classes: { width: '100%' },
  name: { flex: 1, minWidth: 180 },
});
