export { selectPosShiftNo as openPosShift, selectWaiterShiftNo as openShiftOfUser } from '@/features/shifts/selectors';
