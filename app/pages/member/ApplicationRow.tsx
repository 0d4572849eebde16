import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { Avatar, BUTTON_SIZE, Button, Desc, getCourseAvatarUrl, Row, useSubmit } from '#/components';
import { AGREED, describeApplication, isPending, statusOf } from '#/domain/applications';
import { formatDate } from '#/domain/dates';
import type { Application } from '#/domain/records';

type ApplicationRowProps = {
  application: Application;
  /** whether the user may accept or refuse it */
  mayAnswer: boolean;
  onAgree: () => Promise<void>;
  onRefuse: () => Promise<void>;
};

/** An application to join, with its result or the buttons to accept and refuse it. */
export function ApplicationRow({ application, mayAnswer, onAgree, onRefuse }: ApplicationRowProps) {
  const { busy, submit } = useSubmit();
  const button = { size: BUTTON_SIZE.SMALL, disabled: busy, style: styles.button };
  return (
    <Row
      picture={<Avatar avatar={getCourseAvatarUrl(application.body.msgBody.operator.id)} style={styles.avatar} />}
      title={describeApplication(application)}
      lines={0}
    >
      <Desc text={formatDate(application.createdAt, 'YYYY-MM-DD HH:mm:ss')} style={styles.time} />
      <View style={styles.verdict}>
        {!isPending(application) ? (
          <Desc text={statusOf(application) === AGREED ? '已同意' : '已拒绝'} />
        ) : mayAnswer ? (
          <>
            <Button text="同意" {...button} onPress={() => submit(onAgree)} />
            <Button text="拒绝" ghost {...button} onPress={() => submit(onRefuse)} />
          </>
        ) : (
          <Desc text="待教师处理" />
        )}
      </View>
    </Row>
  );
}

const styles = StyleSheet.create({
  avatar: { width: 40, height: 40 },
  time: { flexGrow: 1 },
  // Keeps its size when the buttons disappear, so that the rows below don't move.
  verdict: { ...baseStyles.row_vc, justifyContent: 'flex-end', gap: 8, width: 120, minHeight: 32, marginLeft: 'auto' },
  button: { width: 56 },
});
