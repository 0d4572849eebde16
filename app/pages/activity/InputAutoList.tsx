/*
 * Lets the teacher build a list of short texts. The component keeps no copy of the items: adding,
 * renaming and deleting each pass a new array to `onChange`, and the caller must hand it back as
 * `items` for the change to show. A text is edited in one shared dialog, which gets the item when
 * its box is pressed and returns it with the new text.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomPressable,
  Desc,
  Title,
  UpdateTitleModal,
  type UpdateTitleModalRef,
} from '#/components';
import { toast_info } from '#/feedback/toast';

/** An item that the teacher has written; the key distinguishes items with the same text. */
export type OwnItem = { key: string; value: string };
/**
 * Spaces alone count as blank: "  " gives false. A new item has no text yet, so callers can use
 * this to tell filled items from the rest.
 */
export const hasText = ({ value }: OwnItem) => value.trim() !== '';

type InputAutoListProps = {
  items: OwnItem[];
  /** maximum number of items */
  max?: number;
  placeholder?: string;
  onChange: (items: OwnItem[]) => void;
};

/** A numbered list that the teacher fills in, on a dark page. */
export function InputAutoList({ items, max = 50, placeholder = '请输入任务内容', onChange }: InputAutoListProps) {
  const dialog = useRef<UpdateTitleModalRef<OwnItem>>(null);
  // With `max` at 50, the fiftieth item can still be added; the next attempt only shows the
  // message and leaves the list as it is.
  const add = () => {
    if (items.length >= max) return toast_info(`自定义项不能超过${max}个`);
    onChange([...items, { key: String(Date.now()), value: '' }]);
  };
  // The item is found by its key and not by its number or text, as numbers shift and texts may
  // repeat. The dialog allows an empty text, which makes the item blank again.
  const rename = (value: string, { key }: OwnItem) =>
    onChange(items.map((item) => (item.key === key ? { key, value } : item)));
  return (
    <View style={styles.list}>
      {items.map((item, index) => {
        const { key, value } = item;
        const isBlank = !hasText(item);
        // The number follows the position: once No.2 is deleted, the former No.3 is called No.2.
        // It must not serve as an identity.
        const title = `No.${index + 1}`;
        // The delete button appears only from two items on, so this list can't be emptied by hand.
        // It filters by object identity, which removes exactly this item even if another has the
        // same text.
        return (
          <View key={key} style={styles.row}>
            <Desc text={`${title}：`} style={styles.number} />
            <CustomPressable
              style={styles.box}
              aria-label={isBlank ? `${title} ${placeholder}` : `${title} ${value}`}
              onPress={() => dialog.current?.show({ title, placeholder, name: value, data: item })}
            >
              <Title
                title={isBlank ? placeholder : value}
                numberOfLines={1}
                style={isBlank ? styles.blank : styles.text}
              />
            </CustomPressable>
            {items.length > 1 && (
              <Button
                text="-"
                aria-label={`删除${title}`}
                type={BUTTON_TYPE.DEEPBLUE}
                size={SIGN}
                style={styles.sign}
                textStyle={styles.bold}
                onPress={() => onChange(items.filter((other) => other !== item))}
              />
            )}
          </View>
        );
      })}
      <Button
        text="+"
        aria-label="添加"
        type={BUTTON_TYPE.DEEPBLUE}
        size={SIGN}
        textStyle={styles.bold}
        onPress={add}
      />
      <UpdateTitleModal ref={dialog} allowEmpty onChange={rename} />
    </View>
  );
}

/**
 * Shared by the add and delete buttons. It may stand below the component because it is read only
 * when the component renders.
 */
const SIGN = { height: sizes.Touch, fontSize: 24 };
const styles = StyleSheet.create({
  list: { gap: 12 },
  row: { ...baseStyles.row_vc, gap: 8 },
  number: { minWidth: 56, fontSize: sizes.MainTitleFont, color: colors.WHITE },
  box: {
    flex: 1,
    justifyContent: 'center',
    minWidth: 0,
    height: sizes.Touch,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: sizes.SmallRadius,
    borderColor: colors.DEEPBLUE,
  },
  text: { color: colors.WHITE },
  blank: { color: colors.PLACEHOLDER },
  sign: { width: sizes.Touch },
  bold: { fontWeight: 'bold' },
});
