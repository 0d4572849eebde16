import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, Avatar, getCourseAvatarUrl, Row } from '#/components';
import { formatDate } from '#/domain/dates';
import type { CheckInStudent } from '#/domain/records';

const BY_PHONE = [1, 3];
const CHECKED_IN_BY_TEACHER = 5;

/** An icon for how the student checked in, by phone or at the board; none if the teacher did it for them. */
export function CheckedInBy({ check_type = CHECKED_IN_BY_TEACHER }: Pick<CheckInStudent, 'check_type'>) {
  if (check_type === CHECKED_IN_BY_TEACHER) return null;
  const Icon = BY_PHONE.includes(check_type) ? AppIcon.mobile : AppIcon.discuss_board;
  return <Icon size={sizes.BigIcon} color={colors.DEEPBLUE} />;
}

type StudentRowProps = { student: CheckInStudent; control: ReactNode; mark?: ReactNode; children?: ReactNode };

/** A student of a check-in, and when they checked in. */
export const StudentRow = ({ student, ...rest }: StudentRowProps) => (
  <Row
    picture={<Avatar avatar={getCourseAvatarUrl(student.user_id)} cache="default" style={styles.avatar} />}
    title={student.nickname ?? ''}
    isBold
    text={formatDate(student.register_time, 'YYYY/MM/DD HH:mm:ss')}
    {...rest}
  />
);

const styles = StyleSheet.create({ avatar: { width: 44, height: 44, borderRadius: 22 } });
