export { default as GuidePage } from './GuidePage';
export { default as IdentitySelect } from './IdentitySelect';
export { default as ModifyPass } from './ModifyPass';
export { default as SchoolSignIn } from './SchoolSignIn';
export { default as SetPassword } from './SetPassword';
export { default as SignUp } from './SignUp';
