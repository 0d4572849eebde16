import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon, Desc, MainTitle } from '#/components';
import { type PreviewKind, previewOf } from '#/domain/classroomCourseware';
import { getFileIconByType } from '#/domain/files';
import type { Courseware, Role } from '#/domain/records';

export type PreviewProps = {
  courseware: Partial<Courseware>;
  /** what the user is in the course */
  role: Role;
  /** it shows on the phone that runs the class */
  isSpeaker: boolean;
  /** A film that fills the screen takes the header away, and gives it back. */
  onShowNav: (show: boolean) => void;
};

const names: Record<PreviewKind, string> = {
  note: '笔记',
  mindMap: '导图',
  video: '视频',
  audio: '音频',
  image: '图片',
  office: '文件',
  questions: '问答',
  discussion: '讨论',
  teachingDesign: '教学设计',
};

/** Names what plays, where nothing shows it yet. */
function NamedPreview({ courseware }: PreviewProps) {
  const { courseware_type = 0, courseware_name = '', mimetype } = courseware;
  const { icon, color } = getFileIconByType(courseware_type, courseware_name, mimetype);
  const Icon = AppIcon[icon];
  const kind = previewOf(courseware);
  return (
    <View style={styles.named}>
      <Icon size={72} color={color} />
      <MainTitle title={courseware_name} style={styles.name} />
      <Desc text={kind && names[kind]} />
    </View>
  );
}

/** How the class shows each kind of courseware, to its teacher and its students. */
export const previews: Record<PreviewKind, ComponentType<PreviewProps>> = {
  note: NamedPreview,
  mindMap: NamedPreview,
  video: NamedPreview,
  audio: NamedPreview,
  image: NamedPreview,
  office: NamedPreview,
  questions: NamedPreview,
  discussion: NamedPreview,
  teachingDesign: NamedPreview,
};

const styles = StyleSheet.create({
  named: { ...baseStyles.column_hc_vc, flex: 1, gap: 12, padding: 24, paddingBottom: 120 },
  name: { fontSize: 22, lineHeight: 30, textAlign: 'center', color: colors.LIGHTBLACK },
});
