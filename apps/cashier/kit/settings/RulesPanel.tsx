import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { useRuleRecord } from '../../api/outlet/useRuleRecord';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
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
}

/** A panel of settings that an outlet keeps on the server, by a table. */
export function RulesPanel<T extends { version: number }, Field extends keyof T & string>(props: {
  prefix: string;
  cards: readonly RulesCard<Field>[];
  fetch: (outletId: string) => Promise<T>;
  patch: (outletId: string, change: Partial<T> & { expected_version: number }) => Promise<T>;
}) {
  const { prefix, cards } = props;
  const t = useT();
  const toast = useToast();
  const { rules, change, retry } = useRuleRecord(useTillOutlet()?.id, props.fetch, props.patch);
  if (rules === 'failed')
    return <LoadError message={t('rules.loadFailed')} retryLabel={t('common.retry')} onRetry={retry} />;
  if (!rules) return <SkeletonRows />;
  return (
    <View style={styles.cards}>
      {cards.map((card) => (
        <SettingsCard
          key={card.title}
          icon={card.icon}
          title={t(`${prefix}.${card.title}`)}
          desc={t(`${prefix}.${card.title}.desc`)}
        >
          <RuleRows
            prefix={prefix}
            rules={card.rules}
            values={rules}
            onChange={(field, value) => {
              trackSave(change({ [field]: value } as unknown as Partial<T>)).catch((error) =>
                toast.show(translateApiError(error, t), { tone: 'danger', wrap: true }),
              );
            }}
          />
        </SettingsCard>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ cards: { gap: 16 } });
