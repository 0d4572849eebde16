/*
 * Lets the teacher edit a list, shuffles it, and calls items up from the result. `order` decides
 * which of the two views shows: undefined means editing, and `start` and `end` switch between
 * them. Each call sends the item to the class and marks it as `called`, which in turn tells `end`
 * that there is a card to close.
 */
import { useLayoutEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { ClassButton, DarkCard, EmptyListView, Row, useBack, useSubmit, useUnsaved } from '#/components';
import { randomNumberForData } from '#/domain/classroomPeople';
import { PickChoice } from '#/domain/classroomPick';
import type { LiveClass } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { closeCard, stopClosingCard } from '../closeCard';
import { hasText, InputAutoList, type OwnItem } from '../InputAutoList';

/** `index` is the position before the shuffle, as shown. */
type ShuffledItem = OwnItem & { no: number; index: string };
/**
 * The keys '0' to '7' stay with their items through shuffles, so they identify an item when its
 * position can't.
 */
const emptyItems = (): OwnItem[] => Array.from({ length: 8 }, (_, index) => ({ key: String(index), value: '' }));

type OwnItemsProps = { item: LiveClass; setRunning: (isRunning: boolean) => void };

/** Shuffles items that the teacher types. */
export function OwnItems({ item: { id: course_id, group_id }, setRunning }: OwnItemsProps) {
  const [items, setItems] = useState(emptyItems);
  /** edited since the last shuffle */
  const [isNew, setNew] = useState(false);
  const [order, setOrder] = useState<ShuffledItem[]>();
  const [called, setCalled] = useState<string>();
  const { busy, submit } = useSubmit();
  const isRunning = order !== undefined;
  useUnsaved(isNew && items.some(hasText));
  useLayoutEffect(() => setRunning(isRunning), [isRunning, setRunning]);

  const edit = (changed: OwnItem[]) => {
    setItems(changed);
    setNew(true);
  };
  const start = () => {
    // Only a list without rows is refused; rows left blank are shuffled along with the others.
    if (!items.length) return toast_info('自定义项不能为空');
    setNew(false);
    // The label is set before the shuffle: the fifth item stays 'No.5' even if it is drawn first.
    setOrder(randomNumberForData(items.map((item, index) => ({ ...item, index: `No.${index + 1}` }))));
  };
  const call = async ({ key, no, value: name }: ShuffledItem) => {
    const random_numbers = [{ no: String(no), name }];
    // Must come before the request: a retry still pending for the previous card could otherwise
    // close the new one.
    stopClosingCard();
    const choice_type = PickChoice.ownItem;
    const answer = await HomeApi.pickRandomNumber({ group_id, course_id, choice_type, random_numbers });
    // A failed call leaves the mark on the item called before.
    if (answer?.success && answer.data) setCalled(key);
  };
  const end = () => {
    // Without a successful call there is no card of this run to close.
    if (called) void closeCard({ group_id, course_id });
    setCalled(undefined);
    // The shuffled order becomes the new list, without `no` and `index`, so the next shuffle
    // labels the items by their new positions. It doesn't go through `edit`, so the list doesn't
    // count as unsaved.
    setItems((order ?? []).map(({ key, value }) => ({ key, value })));
    setOrder(undefined);
  };
  // Takes over going back only during a run; while editing, it leaves the page as usual.
  useBack(end, isRunning);

  return (
    <>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.list}>
        {!order && <InputAutoList items={items} placeholder="请输入排序内容" onChange={edit} />}
        {order?.map((item) => (
          <DarkCard key={item.key} place={String(item.no)} chosen={item.key === called}>
            <Row
              title={item.index}
              titleStyle={styles.title}
              text={item.value}
              textStyle={styles.text}
              control={null}
              onPress={() => submit(() => call(item))}
            />
          </DarkCard>
        ))}
        {order && <EmptyListView rows={order} color={colors.LimitGRAY} />}
      </ScrollView>
      {order ? (
        <ClassButton text="返回" ghost disabled={busy} style={styles.button} onPress={end} />
      ) : (
        <ClassButton text="开始随机排位" style={styles.button} onPress={start} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: 12, padding: sizes.WarpRowDistance },
  title: { color: colors.WHITE },
  text: { fontSize: 20, lineHeight: 28, color: colors.WHITE },
  button: { marginTop: 12 },
});
