/*
 * Edits what one payment method is called in each language of the app and moves it up or down in
 * the list. Labels are typed into a local draft and handed over whole when a field is done,
 * provided something differs from the row. The owner does the storing and the reordering.
 */
import type { PaymentMethodConfig } from '@meradin/wire/payment/paymentMethods';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../../i18n/I18nProvider';
import { type AppLang, LANG_NAMES, LANG_ORDER, langToLocale } from '../../../i18n/lang';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Field, FieldGrid } from '../../../kit/settings/Field';

const LABEL_MAX = 30;

/** What the payment sheet calls a method, and its place there. */
export function MethodEditor(props: {
  row: PaymentMethodConfig;
  /** What it is called without a name of the outlet's own. */
  usualName: string;
  first: boolean;
  last: boolean;
  /**
   * Minus one moves the method up, plus one down; first and last switch off the button that would
   * lead out of the list.
   */
  onMove: (by: -1 | 1) => void;
  onLabels: (labels: Record<string, string>) => void;
}) {
  const t = useT();
  const own = useCurrentLang();
  const { row, usualName } = props;
  const [labels, setLabels] = useState(row.label_localized ?? {});
  const others = LANG_ORDER.filter((lang) => lang !== own);
  // Open from the start if another language already has a label, so that none stays hidden. Being
  // state, it doesn't close again when that label is emptied.
  const [showsAll, setShowsAll] = useState(others.some((lang) => labels[langToLocale(lang)]));
  const save = () => {
    const before = row.label_localized ?? {};
    // A missing label and an empty one count as equal. Leaving a field untouched, or typing and
    // clearing it again where there was no label, therefore saves nothing.
    if (LANG_ORDER.some((lang) => (labels[langToLocale(lang)] ?? '') !== (before[langToLocale(lang)] ?? '')))
      props.onLabels(labels);
  };
  // The reader's own language gets the wide field, with the usual name as its placeholder to show
  // what applies while it is empty.
  const field = (lang: AppLang, caption: string) => (
    <Field key={lang} label={caption} flex={lang === own}>
      <TextField
        value={labels[langToLocale(lang)] ?? ''}
        placeholder={lang === own ? usualName : undefined}
        accessibilityLabel={caption}
        maxLength={LABEL_MAX}
        onChangeText={(text) => setLabels((now) => ({ ...now, [langToLocale(lang)]: text }))}
        onDone={save}
      />
    </Field>
  );
  return (
    <View>
      <FieldGrid>
        {field(own, t('settings.payments.nameLabel'))}
        {showsAll &&
          others.map((lang) => field(lang, t('settings.payments.nameInTpl', { lang: t(LANG_NAMES[lang]) })))}
      </FieldGrid>
      <View style={styles.buttons}>
        <GhostButton icon={I.ChevronU} disabled={props.first} onPress={() => props.onMove(-1)}>
          {t('payMethods.order.up')}
        </GhostButton>
        <GhostButton icon={I.ChevronD} disabled={props.last} onPress={() => props.onMove(1)}>
          {t('payMethods.order.down')}
        </GhostButton>
        {!showsAll && (
          <GhostButton onPress={() => setShowsAll(true)}>{t('settings.payments.otherLangs')}</GhostButton>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingBottom: 16 },
});
