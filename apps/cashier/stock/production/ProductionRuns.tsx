import { microsToMinor } from '@meradin/domain/costing/costAmount';
import { formatIDR, formatIDRMicros } from '@meradin/domain/money/formatIDR';
import type { ProductionRun } from '@meradin/wire/stock/recipes';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { amountText, shortUnit } from '../../catalog/editor/recipe/ingredient';
import { useIngredientName } from '../../catalog/editor/recipe/ingredientNames';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayTime } from '../../kit/format/days';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AskSheet } from '../../shell/AskSheet';
import { useUndoProduction } from './useUndoProduction';

/** What was made last. Pressed, it can be taken back. */
export function ProductionRuns(props: { runs: readonly ProductionRun[]; onUndone: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const nameOf = useIngredientName();
  const locale = useLocale();
  const { isOffered, undo } = useUndoProduction(props.onUndone);
  const [asked, setAsked] = useState<ProductionRun | null>(null);
  const { runs } = props;
  const nameIn = (run: ProductionRun) => nameOf(run.item_id, run.item_variant_id, run.item_name);
  const ask = asked && { name: nameIn(asked), amount: amountText(asked.quantity, asked.unit_label) };
  return (
    <ScrollView contentContainerStyle={styles.runs}>
      <Text role="heading" style={styles.title}>
        {t('production.last')}
      </Text>
      {runs.length === 0 && <SubText style={styles.line}>{t('production.hint')}</SubText>}
      {runs.map((run) => (
        <Press
          key={run.id}
          label={`${nameIn(run)}, ${amountText(run.quantity, run.unit_label)}`}
          disabled={!isOffered}
          onPress={() => setAsked(run)}
          style={[styles.run, { borderColor: theme.rowRule }]}
        >
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {nameIn(run)}
            </Text>
            <MutedText style={styles.line}>
              {[dayTime(run.created_at, locale), run.note].filter(Boolean).join(' · ')}
            </MutedText>
          </View>
          <View style={styles.figures}>
            <Text style={styles.amount}>{amountText(run.quantity, run.unit_label)}</Text>
            {run.unit_cost_micros !== undefined && (
              <Text
                style={[
                  styles.line,
                  { color: run.status === 'partial' ? theme.tonesGold.fg : theme.textMuted },
                ]}
              >
                {run.unit_cost_micros > 0
                  ? [
                      run.total_micros ? formatIDR(microsToMinor(run.total_micros)) : '',
                      t(run.status === 'partial' ? 'production.costPartTpl' : 'recipe.perUnitTpl', {
                        price: formatIDRMicros(run.unit_cost_micros),
                        unit: shortUnit(run.unit_label),
                      }),
                    ]
                      .filter(Boolean)
                      .join(' · ')
                  : t('recipe.noPrice')}
              </Text>
            )}
          </View>
        </Press>
      ))}
      {ask && (
        <AskSheet
          title={t('production.undoTitleTpl', ask)}
          icon={I.RotateCcw}
          lines={[t('production.undoHint')]}
          yes={t('production.undo')}
          onClose={() => setAsked(null)}
          onConfirm={async () => {
            setAsked(null);
            await undo(asked, ask.name);
          }}
        />
      )}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  runs: { paddingHorizontal: 16, paddingTop: 20, paddingBottom: 16 },
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700', marginBottom: 8 },
  run: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12, borderBottomWidth: 1 },
  texts: { flex: 1, minWidth: 0, gap: 1, paddingVertical: 8 },
  figures: { alignItems: 'flex-end', gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  amount: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  line: { fontSize: 13, lineHeight: 18 },
});
