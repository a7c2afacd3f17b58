import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { memberOn, paketSesiOn } from '@meradin/domain/outlet/serviceFeatures';
import { StyleSheet, View } from 'react-native';
import { useTillOutlet } from '../../../api/outlet/useTillOutlet';
import { FormPart } from '../../../kit/form/FormPart';
import { Segmented } from '../../../kit/settings/Segmented';
import { isIngredient } from '../../isIngredient';
import { changeDraft, editorVertical } from '../editorStore';
import type { ItemDraft } from '../itemDraft';
import { useOpenItem } from '../useDraft';
import { useEditorText } from '../useEditorText';
import { MemberPart } from './MemberPart';
import { PaketPart } from './PaketPart';

const CLASSES = ['service', 'goods'] as const;

/** A service business also sells things over the counter. Those are counted; work isn't. */
export const soldAs = (revenueClass: (typeof CLASSES)[number], { kind }: ItemDraft): Partial<ItemDraft> => ({
  revenueClass,
  trackStock: revenueClass === 'goods',
  ...(kind !== 'weight' && { kind: revenueClass === 'goods' ? 'good' : 'service' }),
});

/** It also sells its work ahead: a time in which somebody may come, or a number of sessions. */
const AHEAD: Record<'member' | 'paket', Partial<ItemDraft>> = {
  member: {
    kind: 'member',
    revenueClass: 'service',
    trackStock: false,
    member: { duration_unit: 'months', duration_value: 1, renew_grace_days: 7, class_access: 'all' },
  },
  paket: {
    kind: 'paket',
    revenueClass: 'service',
    trackStock: false,
    paket: {
      contents: [],
      valid_months: 3,
      rules: { use_scope: 'any_outlet', transfer: 'manager_pin', refund: 'remaining' },
    },
  },
};

const SET = { kind: 'bundle', revenueClass: 'service', trackStock: false } as const;

export function ServicePart() {
  const t = useEditorText();
  const outlet = useTillOutlet();
  const { item, draft, base } = useOpenItem();
  // "A package" may mean either: several things at one price, or ten visits that are paid ahead.
  const isNewSet = !item && isBundle(base) && paketSesiOn(outlet);
  if (editorVertical() !== 'service' || !draft.revenueClass || (isBundle(draft) && !isNewSet)) return null;
  if (item && isIngredient(item)) return null;
  const ahead = draft.kind === 'member' || draft.kind === 'paket' ? draft.kind : null;
  const offered = isNewSet
    ? (['bundle', 'paket'] as const)
    : [
        ...CLASSES,
        ...(!item && memberOn(outlet) ? (['member'] as const) : []),
        ...(!item && paketSesiOn(outlet) ? (['paket'] as const) : []),
      ];
  const change = (id: (typeof offered)[number]) => {
    if (id === 'bundle') changeDraft(SET);
    else changeDraft(id === 'member' || id === 'paket' ? AHEAD[id] : soldAs(id, draft));
  };
  return (
    <>
      {/* Somebody may have it: what was sold ahead stays what it is. */}
      {!(item && ahead) && (
        <FormPart label={t('service.sells')}>
          <Segmented
            full
            options={offered.map((id) => ({ id, label: t(`service.${id}`) }))}
            value={isBundle(draft) ? 'bundle' : (ahead ?? draft.revenueClass)}
            onChange={change}
          />
        </FormPart>
      )}
      {ahead && <View style={styles.ahead}>{ahead === 'member' ? <MemberPart /> : <PaketPart />}</View>}
    </>
  );
}

const styles = StyleSheet.create({ ahead: { marginBottom: 20 } });
