import type { ComponentType } from 'react';
import type { PreviewKind } from '#/domain/classroomCourseware';
import { AudioPre, ImagePre, VideoPre } from './media';
import type { PreviewProps } from './props';
import { DiscussPre, MindMapPre, NotePre, OfficePre, QAPre, TeachDesignPre } from './web';

/** The component that shows each kind of courseware in a live class. */
export const previews: Record<PreviewKind, ComponentType<PreviewProps>> = {
  note: NotePre,
  mindMap: MindMapPre,
  video: VideoPre,
  audio: AudioPre,
  image: ImagePre,
  office: OfficePre,
  questions: QAPre,
  discussion: DiscussPre,
  teachingDesign: TeachDesignPre,
};
