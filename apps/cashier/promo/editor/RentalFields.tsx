/*
 * Draws the rental parts of an offer: which units it covers, and how long someone plays against
 * how long they pay. Neither component holds state. Both read the draft from props and write
 * through changeDraft, so a chip turns selected when a changed draft comes back in. The caller
 * decides whether a fault mark is shown.
 */
import type { PromoDraft, RentalTargets } from '@meradin/domain/promo/draft/promoDraft';
import type { RentalConfig } from '@meradin/domain/rental/config';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { FormPart } from '../../kit/form/FormPart';
import { Fault } from './Fault';
import { minutesText } from './minutesText';
import { changeDraft } from './promoEditing';

const PLAY = [60, 120, 180, 240, 300];
const HALF_HOUR = 30;

/** Which units an offer on their time is for. */
export function TargetFields(props: { draft: PromoDraft; setup: RentalConfig; isFaulty: boolean }) {
  const t = useT();
  const { draft, setup } = props;
  // A draft without targets is drawn as covering all units, but that default is not written back
  // until somebody taps.
  const { kind, ids } = draft.rentalTargets ?? { kind: 'all', ids: [] };
  // Replaces the whole target object, so callers pass kind and ids together. A change of kind
  // empties ids, because they belong to the list they were picked from.
  const set = (rentalTargets: RentalTargets) => changeDraft({ rentalTargets });
  // Builds the four lists and keeps the one for the current kind; the empty list for all hides the
  // chips. A kelas is labelled with its category in front, so "VIP" under "Console" reads "Console
  // VIP", and trim drops the gap when the category is not found.
  const choices = {
    all: [],
    category: setup.categories.map(({ id, name }) => ({ id, name })),
    kelas: setup.kelas.map(({ id, name, category_id }) => ({
      id,
      name: `${setup.categories.find((one) => one.id === category_id)?.name ?? ''} ${name}`.trim(),
    })),
    unit: setup.units.map(({ table_id: id, code }) => ({ id, name: code })),
  }[kind];
  return (
    <FormPart label={t('promoEditor.units')} more={props.isFaulty && <Fault name="rentalTargets" />}>
      <SegmentedTabs
        fullWidth
        segments={(['all', 'category', 'kelas', 'unit'] as const).map((id) => ({
          id,
          label: t(`promoEditor.target.${id}`),
        }))}
        value={kind}
        onChange={(next) => next !== kind && set({ kind: next, ids: [] })}
      />
      {choices.length > 0 && (
        <View style={styles.chips}>
          {choices.map(({ id, name }) => (
            <SelectChip
              key={id}
              label={name}
              selected={ids.includes(id)}
              onPress={() =>
                set({ kind, ids: ids.includes(id) ? ids.filter((one) => one !== id) : [...ids, id] })
              }
            />
          ))}
        </View>
      )}
    </FormPart>
  );
}

/** So long they play, and so long they pay. */
export function PlayPayFields({ draft, isFaulty }: { draft: PromoDraft; isFaulty: boolean }) {
  const t = useT();
  const { playMin = 180, payMin = 120, repeat = false } = draft;
  // A stored length outside PLAY still gets its chip: 90 gives 60, 90, 120, 180, 240, 300. The Set
  // stops a usual length from appearing twice.
  const play = [...new Set([...PLAY, playMin])].sort((a, b) => a - b);
  // Steps from 0 up to, but not including, the play time: 180 gives 0 to 150, and 100 rounds up to
  // four steps, 0 to 90.
  const pay = Array.from({ length: Math.ceil(playMin / HALF_HOUR) }, (_, at) => at * HALF_HOUR);
  // Keeps pay below play when play shrinks: from 180 and 120, choosing 120 lowers pay to 90, while
  // choosing 240 leaves it at 120.
  const choose = (next: number) =>
    changeDraft({ playMin: next, payMin: payMin < next ? payMin : Math.max(0, next - HALF_HOUR) });
  return (
    <>
      <FormPart label={t('promoEditor.play')}>
        <View style={styles.chips}>
          {play.map((minutes) => (
            <SelectChip
              key={minutes}
              label={minutesText(t, minutes)}
              selected={minutes === playMin}
              onPress={() => choose(minutes)}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('promoEditor.pay')} more={isFaulty && <Fault name="playPay" />}>
        <View style={styles.chips}>
          {pay.map((minutes) => (
            <SelectChip
              key={minutes}
              label={minutesText(t, minutes)}
              selected={minutes === payMin}
              onPress={() => changeDraft({ payMin: minutes })}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('promoEditor.repeat')}>
        <SegmentedTabs
          fullWidth
          segments={[
            { id: 'once', label: t('promoEditor.once') },
            { id: 'each', label: t('promoEditor.eachTpl', { time: minutesText(t, playMin) }) },
          ]}
          value={repeat ? 'each' : 'once'}
          onChange={(how) => changeDraft({ repeat: how === 'each' })}
        />
      </FormPart>
    </>
  );
}

const styles = StyleSheet.create({ chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
