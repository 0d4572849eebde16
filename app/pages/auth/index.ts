export { default as GuidePage } from './GuidePage';
export { default as ModifyPass } from './ModifyPass';
export { default as SetPassword } from './SetPassword';
export { default as SignUp } from './SignUp';
