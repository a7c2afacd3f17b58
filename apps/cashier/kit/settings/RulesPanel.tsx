import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useRuleRecord } from '../../api/outlet/useRuleRecord';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useSendsWhatsApp } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import type { IconComponent } from '../icons/I';
import { useToast } from '../toast/useToast';
import { LoadError } from './LoadError';
import { type Rule, RuleRows } from './RuleRows';
import { SettingsCard } from './SettingsCard';
import { SkeletonRows } from './SkeletonRows';
import { trackSave } from './saveStatus';

export interface RulesCard<Field extends string> {
  icon: IconComponent;
  /** Its title is `prefix.title`, what it is about `prefix.title.desc`. */
  title: string;
  rules: readonly Rule<Field>[];
  /** All of it has the server write to customers. */
  byWhatsApp?: true;
}

/** A panel of settings that an outlet keeps on the server, by a table. */
export function RulesPanel<T extends { version: number }, Field extends keyof T & string>(props: {
  prefix: string;
  /** By the settings as they are, where some only matter with others. */
  cards: readonly RulesCard<Field>[] | ((rules: T) => readonly RulesCard<Field>[]);
  /** What a setting comes to as it is now. */
  effectOf?: (field: Field, rules: T) => string | undefined;
  /** All that changes with a setting. */
  changeOf?: (field: Field, value: boolean | number | string) => Partial<T>;
  /** Stands above the cards. */
  top?: (rules: T) => ReactNode;
  /** Stands below them, for what is no plain value. */
  below?: (rules: T, change: (part: Partial<T>) => void) => ReactNode;
  fetch: (outletId: string) => Promise<T>;
  patch: (outletId: string, change: Partial<T> & { expected_version: number }) => Promise<T>;
}) {
  const { prefix, effectOf } = props;
  const t = useT();
  const toast = useToast();
  const sendsWhatsApp = useSendsWhatsApp();
  const { rules, change, retry } = useRuleRecord(useTillOutlet()?.id, props.fetch, props.patch);
  if (rules === 'failed') return <LoadError message={t('rules.loadFailed')} onRetry={retry} />;
  if (!rules) return <SkeletonRows />;
  const save = (part: Partial<T>) =>
    void trackSave(change(part)).catch((error) =>
      toast.show(translateApiError(error, t), { tone: 'danger', wrap: true }),
    );
  const cards = typeof props.cards === 'function' ? props.cards(rules) : props.cards;
  return (
    <View style={styles.cards}>
      {props.top?.(rules)}
      {cards.map((card) => {
        const isUnsent = card.byWhatsApp && !sendsWhatsApp;
        return (
          <SettingsCard
            key={card.title}
            icon={card.icon}
            title={t(`${prefix}.${card.title}`)}
            desc={t(isUnsent ? 'rules.noWhatsApp' : `${prefix}.${card.title}.desc`)}
          >
            <RuleRows
              prefix={prefix}
              rules={card.rules}
              values={rules}
              effectOf={isUnsent ? undefined : effectOf && ((field) => effectOf(field, rules))}
              onChange={(field, value) =>
                save(props.changeOf?.(field, value) ?? ({ [field]: value } as unknown as Partial<T>))
              }
            />
          </SettingsCard>
        );
      })}
      {props.below?.(rules, save)}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
