import type { ItemRecipe } from '@meradin/wire/stock/recipes';
import { StyleSheet } from 'react-native';
import { useLocale } from '../../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../../kit/controls/Segment';
import { outletDayTime } from '../../../kit/format/days';
import { usePlanOffset } from '../price/more/usePlanOffset';
import { useRecipeText } from './useRecipeText';

/** Today's recipe, and the one that takes its place. */
export function PlanPicker(props: {
  scheduled: NonNullable<ItemRecipe['scheduled']>;
  isLater: boolean;
  onPick: (isLater: boolean) => void;
}) {
  const t = useRecipeText();
  const locale = useLocale();
  const offset = usePlanOffset();
  const when = outletDayTime(props.scheduled.valid_from, offset, locale);
  return (
    <SegmentTrack role="radiogroup" style={styles.track}>
      <Segment
        role="radio"
        label={t('recipePlan.now')}
        selected={!props.isLater}
        onPress={() => props.onPick(false)}
        style={styles.share}
      />
      <Segment
        role="radio"
        label={t('recipePlan.fromTpl', { when })}
        selected={props.isLater}
        onPress={() => props.onPick(true)}
        style={styles.share}
      />
    </SegmentTrack>
  );
}

const styles = StyleSheet.create({ track: { marginBottom: 12 }, share: { flex: 1 } });
