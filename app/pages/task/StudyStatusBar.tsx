/*
 * Draws a card with the total study time in hours and minutes and, except for question sets, a
 * coloured dot that tells whether students can see the resource. It keeps no state: everything
 * follows from the two props.
 */
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Dot, Popover } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';

/**
 * The one value of `public` that counts as visible. Anything else, a missing value included, gives
 * the red dot.
 */
const VISIBLE = 2;

type StudyStatusBarProps = {
  item: ResourceNode;
  /** in minutes; undefined until it has loaded */
  studyLearn?: number;
};

/** The total time that students have studied a resource, and whether they can see it. */
export function StudyStatusBar({ item, studyLearn }: StudyStatusBarProps) {
  // 135 minutes give 2 hours here and 135 % 60 = 15 minutes below; 59 minutes give 0 hours, and
  // the hour part is left out. A total that has not loaded also counts as 0 here, so `--` stands
  // alone in place of the minutes.
  const hours = Math.floor((studyLearn ?? 0) / 60);
  const isVisible = item.public === VISIBLE;
  return (
    <View style={styles.card}>
      <View style={styles.total}>
        <AppIcon.info size={sizes.MiddleIcon} color={colors.BLUE} />
        <Text style={styles.text}>
          本资源所有学生的学习时长：
          {hours > 0 && (
            <>
              <Text style={styles.figure}>{hours}</Text> 小时
            </>
          )}{' '}
          <Text style={styles.figure}>{studyLearn === undefined ? '--' : Math.floor(studyLearn % 60)}</Text> 分钟
        </Text>
      </View>
      {/* Question sets are never shown outside their tasks. */}
      {item.type !== NodeType.questions && (
        <View style={styles.visibility}>
          <Popover text="资源必须发布成任务，或者设置为学生可见，学生才能查看并学习">
            <Dot text={`资源学生${isVisible ? '可见' : '不可见'}`} color={isVisible ? colors.GREEN : colors.RED} />
          </Popover>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  total: { ...baseStyles.row_vc, gap: 6 },
  text: { flex: 1, fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.LIGHTBLACK },
  figure: { fontSize: sizes.MainTitleFont, fontWeight: 'bold', color: colors.BLUE },
  visibility: { alignSelf: 'flex-end' },
});
