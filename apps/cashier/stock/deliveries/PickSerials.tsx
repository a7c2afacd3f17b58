import type { DeliveryLine } from '@meradin/wire/stock/deliveries';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { fetchInStockSerials, type Serial } from '../../api/stock/serials';
import { SelectChip } from '../../kit/controls/SelectChip';
import { useAttempt } from '../../kit/load/useAttempt';
import { Note } from '../../kit/settings/Note';

/** Which of the pieces on the shelf go back. */
export function PickSerials(props: {
  outletId: string;
  line: DeliveryLine;
  chosen: readonly string[];
  disabled: boolean;
  onChange: (chosen: readonly string[]) => void;
}) {
  const { outletId, line, chosen } = props;
  const { problem, attempt } = useAttempt();
  const [known, setKnown] = useState<Serial[]>([]);
  const { item_variant_id } = line;
  // biome-ignore lint/correctness/useExhaustiveDependencies: read once for each kind of goods.
  useEffect(() => {
    void attempt(async () => setKnown(await fetchInStockSerials(outletId, item_variant_id)));
  }, [outletId, item_variant_id]);
  const most = Number(line.quantity) - Number(line.returned);
  return (
    <View style={styles.serials}>
      {problem && <Note tone="danger">{problem}</Note>}
      {known.map(({ serial_no }) => {
        const isChosen = chosen.includes(serial_no);
        return (
          <SelectChip
            key={serial_no}
            label={serial_no}
            selected={isChosen}
            disabled={props.disabled || (!isChosen && chosen.length >= most)}
            onPress={() =>
              props.onChange(isChosen ? chosen.filter((each) => each !== serial_no) : [...chosen, serial_no])
            }
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  serials: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
