/*
 * Lists the areas of the tables and lets the arrows swap an area with its neighbour. A press works
 * out the whole new order of keys and saves it at once, through `trackSave`. The component holds
 * no order of its own, so rows move when `useBoardAreas` returns them in a new one. `renderArea`
 * lets the caller fill the space below each name.
 */
import type { FloorTable } from '@meradin/wire/tables/tables';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { saveAreaOrder } from '../../api/tables/areaOrder';
import { useT } from '../../i18n/I18nProvider';
import { IconButton } from '../../kit/controls/IconButton';
import { I, type IconComponent } from '../../kit/icons/I';
import { trackSave } from '../../kit/settings/saveStatus';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { OTHER_AREA } from '../areas/areaKeys';
import type { BoardArea } from '../areas/boardAreas';
import { useAreaOrder } from '../areas/useAreaOrder';
import { useBoardAreas } from '../areas/useBoardAreas';

/** The areas in the order in which boards and lists show them, each with two buttons that move it. */
export function AreaOrder(props: {
  outletId: string;
  tables: readonly FloorTable[];
  /** Below the name of each. */
  renderArea?: (area: BoardArea) => ReactNode;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { outletId, tables, renderArea } = props;
  const areas = useBoardAreas(tables);
  // Can name areas that have no row at the moment. `move` needs them, since what it saves is a
  // complete list and not a single step.
  const saved = useAreaOrder(outletId);
  // The tables without an area always come last.
  const keys = areas.map(({ key }) => key).filter((key) => key !== OTHER_AREA);
  const move = (from: number, to: number) => {
    const order = [...keys];
    // The inner splice is an argument and so runs first: `to` counts in the list without the moved
    // key. From A, B, C, move(0, 1) takes out A, leaves B, C and gives B, A, C.
    order.splice(to, 0, ...order.splice(from, 1));
    // An area that is empty at the moment keeps its place among those to come.
    const unused = saved.filter((key) => !keys.includes(key));
    // Whatever happens, the status of the page tells it.
    trackSave(saveAreaOrder(outletId, [...order, ...unused]), (outcome) => outcome).catch(() => undefined);
  };
  // `at` counts in `areas`, but `move` uses it as an index into `keys`. The two agree because the
  // tables without an area come last. With three named areas and that one, its row has `at` 3,
  // which is not below `keys.length`, so it gets no arrows. A single named area gets none either,
  // having nothing to swap with.
  return areas.map((area, at) => {
    const name = area.label || t('tables.area.lain');
    return (
      <View key={area.key} style={[styles.area, at > 0 && { borderTopWidth: 1, borderColor: theme.rowRule }]}>
        <View style={styles.head}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          {keys.length > 1 && at < keys.length && (
            <>
              <Move
                icon={I.ChevronU}
                label={t('areaOrder.upTpl', { area: name })}
                disabled={at === 0}
                onPress={() => move(at, at - 1)}
              />
              <Move
                icon={I.ChevronD}
                label={t('areaOrder.downTpl', { area: name })}
                disabled={at === keys.length - 1}
                onPress={() => move(at, at + 1)}
              />
            </>
          )}
        </View>
        {renderArea?.(area)}
      </View>
    );
  });
}

/**
 * An arrow that can't move its area further is faded and disabled but still drawn, so the first
 * and last rows keep the same layout as the others.
 */
function Move(props: { icon: IconComponent; label: string; disabled: boolean; onPress: () => void }) {
  const theme = useThemeOnly();
  const { icon: Icon, disabled } = props;
  return (
    <IconButton
      icon={Icon}
      label={props.label}
      disabled={disabled}
      onPress={props.onPress}
      style={[styles.move, { backgroundColor: theme.chip }, disabled && styles.off]}
    />
  );
}

const styles = StyleSheet.create({
  area: { paddingVertical: 12, gap: 12 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '700' },
  move: { borderRadius: 12 },
  off: { opacity: 0.3 },
});
