import { pickName } from '@meradin/domain/catalog/localizedName';
import { addDays } from '@meradin/domain/schedule/businessDay';
import type { KelasTemplate, NewKelasTemplate } from '@meradin/wire/classes/classes';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addClassPlan, changeClassPlan, endClassPlan, peekClassSettings } from '../../api/classes/classes';
import { clockNow } from '../../api/http/serverClock';
import { isClassItem } from '../../catalog/isClassItem';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { SegmentedTabs } from '../../kit/controls/SegmentedTabs';
import { SelectChip } from '../../kit/controls/SelectChip';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { FormPart } from '../../kit/form/FormPart';
import { heldStill } from '../../kit/form/heldStill';
import { TextField } from '../../kit/form/TextField';
import { clockOfMinute, onOutletWall, parseClock } from '../../kit/format/clock';
import { useAttempt } from '../../kit/load/useAttempt';
import { useOneWrite } from '../../kit/load/useOneWrite';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { Note } from '../../kit/settings/Note';
import { ToggleRow } from '../../kit/settings/ToggleRow';
import { outletDay } from '../../packs/packageDay';
import { TeacherChips } from '../TeacherChips';
import { weekdayNames } from './weekdayNames';

const LENGTHS = [30, 45, 50, 60, 75, 90, 120];

type Draft = Omit<NewKelasTemplate, 'outlet_id'>;

const NEW: Draft = {
  name: '',
  class_item_id: '',
  instructor_staff_id: null,
  weekdays: [],
  start_min: 420,
  duration_min: 60,
  capacity: 12,
  room_label: '',
  promotes: true,
  late_cancel_min: 120,
  no_show_paket: 'use',
  late_cancel_paket: 'keep',
  trial_allowed: false,
};

const newPlan = (outletId: string): Draft => ({
  ...NEW,
  capacity: peekClassSettings(outletId)?.default_capacity ?? NEW.capacity,
});

function planOf(plan: KelasTemplate): Draft {
  const { id: _id, outlet_id: _outlet, archived_at: _archived, version: _version, ...own } = plan;
  return own;
}

/** A workshop is held once. */
const onDay = (only_on: string): Partial<Draft> => ({
  only_on,
  weekdays: [new Date(`${only_on}T00:00:00Z`).getUTCDay() || 7],
});

/** A class that comes back each week, or is held once: what, when, by whom, for how many. */
export function PlanSheet(props: {
  outletId: string;
  plan: KelasTemplate | null;
  onSaved: () => void;
  onClose: () => void;
}) {
  const { outletId, plan, onClose } = props;
  const t = useT();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const [draft, setDraft] = useState(() => (plan ? planOf(plan) : newPlan(outletId)));
  const [time, setTime] = useState(() => clockOfMinute(draft.start_min, locale));
  const { isFixed, isBusy: isSaving, error, send } = useOneWrite(null);
  const ending = useAttempt();
  const isBusy = isSaving || ending.busy;
  const [isTried, setTried] = useState(false);
  const change = (part: Partial<Draft>) => setDraft((now) => ({ ...now, ...part }));
  const services = [...knownItemsById.values()].filter(
    (item) => isClassItem(item) || (!item.archived_at && item.member?.billing === 'monthly_due'),
  );
  const starts = parseClock(time);
  const today = outletDay(clockNow());
  const isPast =
    !plan &&
    draft.only_on &&
    starts &&
    new Date(`${draft.only_on}T00:00`).setHours(starts.h, starts.m) <= onOutletWall(clockNow()).getTime();
  const missing = !draft.name.trim()
    ? t('kelas.plan.needsName')
    : draft.weekdays.length === 0
      ? t('kelas.plan.needsDay')
      : !starts
        ? t('kelas.plan.needsTime')
        : isPast
          ? t('kelas.plan.isPast')
          : null;

  const save = () => {
    setTried(true);
    if (missing || !starts) return;
    const body = { ...draft, name: draft.name.trim(), start_min: starts.h * 60 + starts.m };
    const write = (client_event_id: string) =>
      plan
        ? changeClassPlan(plan.id, { ...body, expected_version: plan.version, client_event_id })
        : addClassPlan({ ...body, outlet_id: outletId, client_event_id });
    void send(write, null, props.onSaved);
  };

  const said = (isTried && missing) || error || ending.problem;
  return (
    <ButtonSheet
      title={plan?.name ?? t('kelas.plan.new')}
      subtitle={plan ? t('kelas.plan.keeps') : undefined}
      width={600}
      onBack={onClose}
      busy={isBusy}
      onClose={onClose}
      notice={said && <Note tone="danger">{said}</Note>}
      beside={
        plan && (
          <TwoTapButton
            danger
            label={t('kelas.plan.end')}
            confirm={t('kelas.plan.endSure')}
            disabled={isBusy || isFixed}
            onConfirmed={() => void ending.attempt(() => endClassPlan(plan.id).then(props.onSaved))}
          />
        )
      }
      label={t('kelas.save')}
      inactive={missing !== null}
      onPress={save}
    >
      <View style={isFixed && heldStill}>
        <FormPart label={t('kelas.plan.name')}>
          <TextField
            value={draft.name}
            maxLength={80}
            editable={!isFixed}
            onChangeText={(name) => change({ name })}
            testID="class-name"
          />
        </FormPart>
        <FormPart label={t('kelas.plan.days')}>
          <SegmentedTabs
            segments={[
              { id: 'weekly', label: t('kelas.plan.weekly') },
              { id: 'once', label: t('kelas.plan.once') },
            ]}
            value={draft.only_on ? 'once' : 'weekly'}
            onChange={(held) => change(held === 'once' ? onDay(today) : { only_on: null, weekdays: [] })}
          />
          {draft.only_on ? (
            <MonthGrid
              from={draft.only_on}
              to={draft.only_on}
              earliest={today}
              today={addDays(today, 366)}
              onPick={(day) => change(onDay(day))}
            />
          ) : (
            <View style={styles.chips}>
              {weekdayNames(locale).map((name, at) => {
                const day = at + 1;
                const isOn = draft.weekdays.includes(day);
                const others = draft.weekdays.filter((each) => each !== day);
                return (
                  <SelectChip
                    key={name}
                    label={name}
                    selected={isOn}
                    onPress={() => change({ weekdays: isOn ? others : [...others, day].sort() })}
                  />
                );
              })}
            </View>
          )}
        </FormPart>
        <FormPart label={t('kelas.plan.time')}>
          <TextField
            value={time}
            maxLength={5}
            mono
            editable={!isFixed}
            onChangeText={setTime}
            testID="class-time"
          />
        </FormPart>
        <FormPart label={t('kelas.plan.length')}>
          <View style={styles.chips}>
            {[...new Set([...LENGTHS, draft.duration_min])]
              .sort((a, b) => a - b)
              .map((n) => (
                <SelectChip
                  key={n}
                  label={t('kelas.minutesTpl', { n })}
                  selected={n === draft.duration_min}
                  onPress={() => change({ duration_min: n })}
                />
              ))}
          </View>
        </FormPart>
        <FormPart label={t('kelas.teacher')}>
          <TeacherChips
            value={draft.instructor_staff_id}
            onChange={(instructor_staff_id) => change({ instructor_staff_id })}
          />
        </FormPart>
        <FormPart label={t('kelas.plan.room')}>
          <TextField
            value={draft.room_label}
            maxLength={80}
            editable={!isFixed}
            onChangeText={(room_label) => change({ room_label })}
          />
        </FormPart>
        <FormPart label={t('kelas.plan.item')}>
          <View style={styles.chips}>
            {services.map((item) => (
              <SelectChip
                key={item.id}
                label={pickName(item, locale)}
                selected={item.id === draft.class_item_id}
                onPress={() => change({ class_item_id: item.id === draft.class_item_id ? '' : item.id })}
              />
            ))}
          </View>
        </FormPart>
        <View style={styles.line}>
          <FormPart label={t('kelas.capacity')}>
            <CountStepper count={draft.capacity} max={500} onChange={(capacity) => change({ capacity })} />
          </FormPart>
        </View>
        {draft.capacity === 0 && <Note>{t('kelas.unlimited')}</Note>}
        <ToggleRow
          label={t('kelas.plan.trial')}
          value={draft.trial_allowed}
          onChange={(trial_allowed) => change({ trial_allowed })}
        />
        <ToggleRow
          label={t('kelas.plan.promotes')}
          value={draft.promotes}
          onChange={(promotes) => change({ promotes })}
        />
        <ToggleRow
          label={t('kelas.plan.missed')}
          value={draft.no_show_paket === 'use'}
          onChange={(uses) => change({ no_show_paket: uses ? 'use' : 'keep' })}
        />
        <ToggleRow
          label={t('kelas.plan.late')}
          value={draft.late_cancel_paket === 'use'}
          onChange={(uses) => change({ late_cancel_paket: uses ? 'use' : 'keep' })}
        />
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  line: { flexDirection: 'row' },
});
