/*
 * Turns a table of rules into rows, each with the control that suits its type. The values belong
 * to the caller: a row reads its own from `values` by field, turns it into what the control shows,
 * and turns the answer back before `onChange`. Most controls sit in their row; counts and amounts
 * share one pad sheet, which opens for the rule held in `typing`. Text is held back until typing
 * is done.
 */
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSendsWhatsApp } from '../../api/session/me';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { TextField } from '../form/TextField';
import { clockHm, parseClock } from '../format/clock';
import { PadEntrySheet } from '../pad/PadEntrySheet';
import { padTextOf, padValue } from '../pad/padValue';
import { useNarrowSettings } from './narrowSettings';
import { PadField } from './PadField';
import { type Pick, PickOne } from './PickOne';
import { Segmented } from './Segmented';
import { SettingsRow } from './SettingsRow';
import { ToggleRow } from './ToggleRow';

/**
 * The most choices that still stand side by side on a narrow screen; more become a list.
 */
const MOST_ON_PHONES = 3;

/**
 * `type` picks the control, and the other members are what that control needs. A new type needs a
 * branch of its own in `RuleRows`, or it ends up as a text field.
 */
type Terms =
  | { type: 'toggle' }
  /** `none` is the key of the text for 0, which then may be chosen. */
  | { type: 'count'; max: number; unit: string; none?: string; money?: true }
  /** `kept` is what one percent is kept as. */
  | { type: 'percent'; kept: 1 | 100 }
  /** "21:00" */
  | { type: 'time' }
  | { type: 'choice'; options: readonly string[] }
  | { type: 'pick'; options: readonly Pick[] }
  | { type: 'text' };

/** One setting. Its texts stand under `prefix.field`, the explanation under `prefix.field.desc`. */
export type Rule<Field extends string> = Terms & {
  field: Field;
  /**
   * Set it only where the text `prefix.field.desc` exists, as it is looked up then.
   */
  hasDesc?: true;
  /** It has the server write to customers. */
  byWhatsApp?: true;
};

/** Settings that follow one another in a card, by a table: each is saved as it is changed, unless they are `inForm`. */
export function RuleRows<Field extends string>(props: {
  prefix: string;
  rules: readonly Rule<Field>[];
  values: Record<Field, unknown>;
  /** They only fill a form, which has a button of its own to save. */
  inForm?: boolean;
  /** What a setting comes to as it is now, instead of its explanation. */
  effectOf?: (field: Field) => string | undefined;
  /**
   * Toggles report a boolean, counts and percents a number, and the others a string.
   */
  onChange: (field: Field, value: boolean | number | string) => void;
}) {
  const { prefix, rules, values, onChange } = props;
  const t = useT();
  const sendsWhatsApp = useSendsWhatsApp();
  const isNarrow = useNarrowSettings();
  const locale = useLocale();
  // In a form the pad only hands its number on, so its button must not promise to save.
  const primaryLabel = t(props.inForm ? 'pad.next' : 'common.save');
  // The count rule whose pad is open, or null. It holds the rule and not the value, which is read
  // from `values` when the sheet is rendered.
  const [typing, setTyping] = useState<(Rule<Field> & { type: 'count' }) | null>(null);
  return (
    <>
      {rules.map((rule, at) => {
        const { field } = rule;
        const label = t(`${prefix}.${field}`);
        const value = values[field];
        // The first that applies becomes the description: the lack of WhatsApp, then the effect as
        // it is now, then the fixed explanation. An effect of undefined falls through to the
        // explanation.
        const row = {
          label,
          desc:
            rule.byWhatsApp && !sendsWhatsApp
              ? t('rules.noWhatsApp')
              : (props.effectOf?.(field) ?? (rule.hasDesc && t(`${prefix}.${field}.desc`))),
          last: at === rules.length - 1,
        };
        // Only a real `true` is on; a missing value shows as off.
        if (rule.type === 'toggle') {
          return (
            <ToggleRow key={field} {...row} value={value === true} onChange={(on) => onChange(field, on)} />
          );
        }
        if (rule.type === 'count') {
          // The text for 0 goes before the money format, so an amount with `none` reads as that
          // text at 0. Without `none`, 0 is written like other numbers, with its unit or as money.
          const said =
            value === 0 && rule.none
              ? t(rule.none)
              : rule.money
                ? formatIDR(Number(value))
                : `${value} ${t(rule.unit)}`;
          return (
            <SettingsRow key={field} {...row} controlEnd>
              <GhostButton accessibilityLabel={`${label} ${said}`} onPress={() => setTyping(rule)}>
                {said}
              </GhostButton>
            </SettingsRow>
          );
        }
        // With `kept` at 100, a value of 1250 is shown as 12.5, and 12.5 typed goes back as 1250.
        // Rounding removes what floating point leaves over: 0.07 times 100 is 7.000000000000001
        // and must be kept as 7. A text without a value counts as 0.
        if (rule.type === 'percent') {
          return (
            <SettingsRow key={field} {...row} controlEnd>
              <PadField
                mode="percent"
                primaryLabel={primaryLabel}
                title={label}
                decimals={rule.kept === 100 ? 2 : undefined}
                max={100}
                value={padTextOf(Number(value) / rule.kept)}
                onChange={(text) => onChange(field, Math.round((padValue(text) ?? 0) * rule.kept))}
              />
            </SettingsRow>
          );
        }
        // The pad works on digits alone, so "21:00" goes in as "2100".
        if (rule.type === 'time') {
          return (
            <SettingsRow key={field} {...row} controlEnd>
              <PadField
                mode="time"
                primaryLabel={primaryLabel}
                title={label}
                value={String(value).replace(':', '')}
                clockLocale={locale}
                onChange={(text) => {
                  const time = parseClock(text);
                  // What cannot be read as a time changes nothing. The locale is fixed here, so
                  // the kept form does not follow the language of the screen.
                  if (time) onChange(field, clockHm(time.h, time.m, 'en-GB'));
                }}
              />
            </SettingsRow>
          );
        }
        const textOf = (id: string) => t(`${prefix}.${field}.${id}`);
        // A `pick` is always a list. A `choice` becomes one only when narrow and with more than
        // three options: four open a sheet there, three stay side by side.
        const picks =
          rule.type === 'pick'
            ? rule.options
            : // Side by side, the words of four break on a phone.
              rule.type === 'choice' && isNarrow && rule.options.length > MOST_ON_PHONES
              ? rule.options.map((id) => ({ id, label: textOf(id) }))
              : null;
        if (picks) {
          return (
            <SettingsRow key={field} {...row} controlEnd>
              <PickOne
                title={label}
                options={picks}
                value={String(value ?? '')}
                onChange={(id) => onChange(field, id)}
              />
            </SettingsRow>
          );
        }
        // What is left is a choice with room for its options, or a text.
        return (
          <SettingsRow key={field} {...row} controlEnd={rule.type === 'choice'}>
            {rule.type === 'choice' ? (
              <Segmented
                options={rule.options.map((id) => ({ id, label: textOf(id) }))}
                value={String(value)}
                onChange={(chosen) => onChange(field, chosen)}
              />
            ) : (
              <SavedText label={label} value={String(value ?? '')} onSave={(text) => onChange(field, text)} />
            )}
          </SettingsRow>
        );
      })}
      {typing && (
        <PadEntrySheet
          open
          mode={typing.money ? 'money' : 'count'}
          unit={typing.money ? undefined : t(typing.unit)}
          max={typing.max}
          zeroOk={typing.none !== undefined}
          title={t(`${prefix}.${typing.field}`)}
          initial={String(values[typing.field] ?? 0)}
          replaceOnType
          primaryLabel={primaryLabel}
          onSubmit={(text) => {
            // Drops all but digits, so "1.250.000" becomes 1250000 and an empty text 0. Only whole
            // numbers from 0 up can come out.
            onChange(typing.field, Number(text.replace(/\D/g, '')) || 0);
            setTyping(null);
          }}
          onClose={() => setTyping(null)}
        />
      )}
    </>
  );
}

/** Saved when somebody has finished typing. */
function SavedText(props: { label: string; value: string; onSave: (text: string) => void }) {
  // Holds what is being typed, so that no save starts at each letter. When done, the trimmed text
  // is saved only if it differs: " Kopi " over "Kopi" saves nothing.
  const [text, setText] = useState(props.value);
  return (
    <View style={styles.text}>
      <TextField
        value={text}
        onChangeText={setText}
        onDone={() => text.trim() !== props.value && props.onSave(text.trim())}
        maxLength={500}
        accessibilityLabel={props.label}
      />
    </View>
  );
}

// Android measures a field by what stands in it; browsers give it about this width.
const styles = StyleSheet.create({ text: { minWidth: 246, maxWidth: 264 } });
