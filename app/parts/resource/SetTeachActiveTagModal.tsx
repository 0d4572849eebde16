/*
 * Lets a parent open the tag dialog through a ref, by calling `show` with a resource. The node is
 * then kept twice: in state, where it starts the query for suggestions and decides whether the
 * text may be empty, and as `data` of the inner dialog, which hands it back to `onChange` with the
 * new tag.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomInput, Desc, SelectRow, UpdateTitleModal, type UpdateTitleModalRef, useQuery } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { tagOf } from '#/domain/resourceMenu';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { checkTag } from './checkName';

/**
 * Has the shape of the loaded tags, so it can stand in until the query has data.
 */
const DEFAULT_TAGS = ['课前', '课中', '课后'].map((title) => ({ title }));

export type SetTeachActiveTagModalRef = { show(node: ResourceNode): void };
type SetTeachActiveTagModalProps = {
  onChange: (tag: string, node: ResourceNode) => Promise<ApiResponse> | undefined;
  ref?: Ref<SetTeachActiveTagModalRef>;
};

/** Asks for a resource's tag, which says when it is used, such as "课前". An empty text deletes the tag. */
export function SetTeachActiveTagModal({ onChange, ref }: SetTeachActiveTagModalProps) {
  const modal = useRef<UpdateTitleModalRef<ResourceNode>>(null);
  const [node, setNode] = useState<ResourceNode>();
  // The tags are loaded when the dialog opens for the first time.
  const { data = DEFAULT_TAGS } = useQuery(HomeApi.getActivityTags, node && {});
  // Only a node that already has a tag can be saved with an empty text, since there is something
  // to delete.
  const isEdit = node !== undefined && tagOf(node) !== '';

  useImperativeHandle(ref, () => ({
    show(next) {
      const tag = tagOf(next);
      setNode(next);
      modal.current?.show({
        title: tag ? '编辑活动标签' : '设置活动标签',
        placeholder: '活动标签不能为空',
        name: tag,
        maxLength: 20,
        rules: checkTag,
        data: next,
      });
    },
  }));

  // The list and the text input share one value through `edit`, so a chosen tag can be altered by
  // typing.
  return (
    <UpdateTitleModal
      ref={modal}
      allowEmpty={isEdit}
      onChange={onChange}
      field={(tag, edit) => (
        <SelectRow
          name="活动标签:"
          data={data.map(({ title }) => ({ label: title, value: title }))}
          value={tag}
          placeholder="请选择"
          onValueChange={edit}
          last
        >
          <CustomInput variant="underlined" placeholder="输入自定义活动标签" value={tag} onChangeText={edit} />
          <View style={styles.hint}>
            {isEdit && !tag.trim() && <Desc text="标签内容为空时，点击确定会删除标签" style={styles.warning} />}
          </View>
        </SelectRow>
      )}
    />
  );
}

/**
 * `hint` keeps its height while empty, to reserve room for the warning.
 */
const styles = StyleSheet.create({
  hint: { minHeight: 20 + sizes.WarpInTextLineDistance, paddingTop: sizes.WarpInTextLineDistance },
  warning: { color: colors.RED },
});
