/*
 * Takes a name, a class and a price for work typed by hand and hands them to `onAdd`. All of it is
 * local state, and nothing is posted or closed from here, so the caller has to do both. The button
 * opens up once there is a name and a price above zero.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { FormPart } from '../../kit/form/FormPart';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { Segmented } from '../../kit/settings/Segmented';
import { OPEN_NAME_MAX, OPEN_PRICE_CAP } from '../../order/openItem';
import type { Added } from './picks';

/** Commissions differ. */
const CLASSES = ['service', 'goods'] as const;

/** Work or a part that no catalog has, found once somebody has looked. */
export function OwnWorkSheet(props: {
  name: string;
  /**
   * Only the fields filled in here; whatever else an `Added` needs is up to the caller.
   */
  onAdd: (own: Pick<Added, 'name' | 'price' | 'cls'>) => void;
  onClose: () => void;
}) {
  const t = useT();
  // The name handed in is just the start: a later change of the prop doesn't reach the field.
  const [name, setName] = useState(props.name);
  const [cls, setClass] = useState<(typeof CLASSES)[number]>('service');
  // Kept as the pad's text. Empty counts as 0 and so isn't a price yet.
  const [price, setPrice] = useState('');
  // Spaces alone aren't a name. This also picks the button's words and the focus: opened with a
  // name already there, the keyboard stays away from the name field.
  const isNamed = name.trim() !== '';
  const isReady = isNamed && Number(price) > 0;
  return (
    <ButtonSheet
      icon={I.Plus}
      title={t('openItem.titleRetail')}
      onClose={props.onClose}
      testID="own-work-add"
      label={t(isNamed ? 'titipanEdit.add' : 'openItem.nameFirst')}
      disabled={!isReady}
      onPress={() => props.onAdd({ name: name.trim(), price: Number(price), cls })}
    >
      <View style={styles.body}>
        <TextField
          purpose="itemName"
          value={name}
          onChangeText={setName}
          maxLength={OPEN_NAME_MAX}
          placeholder={t('titipanEdit.ownPlaceholder')}
          accessibilityLabel={t('openItem.name')}
          autoFocus={!isNamed}
        />
        <Segmented
          full
          options={CLASSES.map((id) => ({ id, label: t(`service.${id}`) }))}
          value={cls}
          onChange={setClass}
        />
        <FormPart label={t('openItem.price.pcs')}>
          <PadAmountTile
            title={t('openItem.price.pcs')}
            value={price}
            max={OPEN_PRICE_CAP}
            onChange={setPrice}
          />
        </FormPart>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 16 },
});
