import { Row, Rows } from '#/components';
import { toggled } from './selection';

type ChoiceRowsProps = {
  items: { id: string; name: string }[];
  /** ids, in the order in which they were selected */
  chosen: string[];
  onChoose: (chosen: string[]) => void;
  /** starts with a row that selects all or none */
  hasAll?: boolean;
};

/** Selects some of a few items, such as teaching classes. */
export function ChoiceRows({ items, chosen, onChoose, hasAll = false }: ChoiceRowsProps) {
  const all = items.every(({ id }) => chosen.includes(id));
  return (
    <Rows>
      {hasAll && (
        <Row title="全部" isBold checked={all} onPress={() => onChoose(all ? [] : items.map(({ id }) => id))} />
      )}
      {items.map(({ id, name }) => (
        <Row key={id} title={name} checked={chosen.includes(id)} onPress={() => onChoose(toggled(chosen, id))} />
      ))}
    </Rows>
  );
}
