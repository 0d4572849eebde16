import type { Courseware, Role } from '#/domain/records';

export type PreviewProps = {
  courseware: Partial<Courseware>;
  /** the user's role in the course */
  role: Role;
  /** whether this phone runs the class */
  isSpeaker: boolean;
  /** Called with false when a video enters full screen, and with true when it leaves it. */
  onShowNav: (show: boolean) => void;
};
