import { pickName } from '@meradin/domain/catalog/localizedName';
import { monthOf, monthsAfter } from '@meradin/domain/courses/courseBills';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { enrolInCourse } from '../api/courses/courses';
import { translateApiError } from '../api/http/translateApiError';
import { newClientEventId } from '../api/write/clientEventId';
import { useCatalog } from '../catalog/useCatalog';
import { CustomerPicker } from '../customers/picker/CustomerPicker';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { SelectChip } from '../kit/controls/SelectChip';
import { FormPart } from '../kit/form/FormPart';
import { TextField } from '../kit/form/TextField';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { Note } from '../kit/settings/Note';
import { monthName } from './monthName';

/** Somebody begins a course: who pays, who comes, and from which month on. */
export function EnrolSheet(props: {
  outletId: string;
  today: string;
  onEnrolled: (payerId: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const { knownItemsById } = useCatalog();
  const courses = [...knownItemsById.values()].filter(({ member }) => member?.billing === 'monthly_due');
  const months = [0, 1, 2].map((by) => monthsAfter(monthOf(props.today), by));
  const [payer, setPayer] = useState<{ id: string; name: string } | null>(null);
  const [child, setChild] = useState('');
  const [courseId, setCourse] = useState(courses[0]?.id ?? '');
  const [month, setMonth] = useState(months[0]!);
  const [error, setError] = useState<string | null>(null);
  const [isBusy, setBusy] = useState(false);
  /** Of this sheet: sent twice, it enrols once. */
  const id = useRef(newClientEventId());
  if (!payer) {
    return (
      <ModalSheet open title={t('tagihan.enrol')} subtitle={t('tagihan.whoPays')} onClose={props.onClose}>
        {courses.length === 0 ? (
          <Note>{t('tagihan.noCourses')}</Note>
        ) : (
          <CustomerPicker hidePoints onPick={setPayer} />
        )}
      </ModalSheet>
    );
  }
  const send = async () => {
    setBusy(true);
    setError(null);
    try {
      await enrolInCourse({
        ...{ id: id.current, outlet_id: props.outletId, course_item_id: courseId, customer_id: payer.id },
        ...(child.trim() && { participant_name: child.trim() }),
        start_month: month,
      });
      props.onEnrolled(payer.id);
    } catch (failure) {
      setError(translateApiError(failure, t));
      setBusy(false);
    }
  };
  return (
    <ModalSheet
      open
      title={t('tagihan.enrol')}
      subtitle={payer.name}
      width={520}
      onBack={isBusy ? undefined : () => setPayer(null)}
      onClose={isBusy ? undefined : props.onClose}
      footer={
        <PrimaryCta
          label={t('tagihan.enrolNow')}
          busy={isBusy}
          onPress={() => void send()}
          style={styles.main}
        />
      }
    >
      <FormPart label={t('tagihan.child')} hint={t('tagihan.childHint')}>
        <TextField
          value={child}
          onChangeText={setChild}
          maxLength={200}
          autoCapitalize="words"
          accessibilityLabel={t('tagihan.child')}
        />
      </FormPart>
      <FormPart label={t('tagihan.course')}>
        <View style={styles.chips}>
          {courses.map((item) => (
            <SelectChip
              key={item.id}
              label={pickName(item, locale)}
              selected={item.id === courseId}
              onPress={() => setCourse(item.id)}
            />
          ))}
        </View>
      </FormPart>
      <FormPart label={t('tagihan.from')}>
        <View style={styles.chips}>
          {months.map((each) => (
            <SelectChip
              key={each}
              label={monthName(each, locale)}
              selected={each === month}
              onPress={() => setMonth(each)}
            />
          ))}
        </View>
      </FormPart>
      {error && <Note tone="danger">{error}</Note>}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  main: { flex: 1 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
