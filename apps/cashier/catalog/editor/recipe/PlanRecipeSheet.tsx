import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { planItemRecipe } from '../../../api/stock/recipes';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ButtonSheet } from '../../../kit/modal/ButtonSheet';
import { ProblemText } from '../../../kit/text/ProblemText';
import { PlanMoment } from '../price/more/PlanMoment';
import { isLater, planInstant } from '../price/more/planTime';
import { usePlanOffset } from '../price/more/usePlanOffset';
import { useRecipeText } from './useRecipeText';

/** Asks from when on a recipe changes. What changes is typed afterwards, into a copy of today's. */
export function PlanRecipeSheet(props: {
  itemId: string;
  sizeId: string;
  onPlanned: () => Promise<void>;
  onClose: () => void;
}) {
  const t = useRecipeText();
  const [moment, setMoment] = useState({ day: 1, time: '06:00' });
  const [eventId, setEventId] = useState(newClientEventId);
  const { busy, problem, attempt } = useAttempt({ failedKey: 'recipe.saveFailed' });
  const offset = usePlanOffset();
  const plan = () => {
    const valid_from = planInstant(Date.now(), offset, moment.day, moment.time);
    if (!isLater(valid_from)) return;
    return attempt(async () => {
      const body = { parent_variant_id: props.sizeId, valid_from, client_event_id: eventId };
      await planItemRecipe(props.itemId, body);
      await props.onPlanned();
      props.onClose();
    });
  };
  return (
    <ButtonSheet
      busy={busy}
      onClose={props.onClose}
      title={t('recipePlan.title')}
      subtitle={t('recipePlan.hint')}
      subtitleLines={2}
      label={t('recipePlan.go')}
      disabled={!isLater(planInstant(Date.now(), offset, moment.day, moment.time))}
      onPress={plan}
    >
      <PlanMoment
        {...moment}
        busy={busy}
        onChange={(part) => {
          setMoment({ ...moment, ...part });
          setEventId(newClientEventId());
        }}
      />
      <ProblemText style={styles.error}>{problem}</ProblemText>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  error: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
