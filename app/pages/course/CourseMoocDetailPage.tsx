/*
 * Shows the home of a MOOC by giving the shared `CourseHome` a kind with the MOOC's own functions
 * and resource handling, no classes, and a tag as its mark.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { colors } from '#/assets/theme';
import { Tag } from '#/components';
import { getCourseMoocFuncItems } from '#/domain/menuTiles';
import { CourseHome, type HomeKind } from '#/parts/course/home/CourseHome';
import { moocKind } from '#/parts/resource/courseHandlers';
import type { Routes } from '#/session/routes';

/**
 * Built once, outside the component, so `CourseHome` receives the same object on every render.
 */
const kind: HomeKind = {
  functionsOf: getCourseMoocFuncItems,
  resources: moocKind,
  hasClasses: false,
  mark: (
    <Tag
      text="MOOC"
      style={{ borderWidth: 0, backgroundColor: 'rgba(255, 255, 255, 0.3)' }}
      textStyle={{ color: colors.YELLOW }}
    />
  ),
};

/** The home of a MOOC course. */
const CourseMoocDetailPage = ({ route }: NativeStackScreenProps<Routes, 'courseMoocDetail'>) => (
  <CourseHome item={route.params.item} kind={kind} />
);
export default CourseMoocDetailPage;
